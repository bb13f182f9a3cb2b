#pragma once

#include "Game/Base/Names.h"

// What is parked would be in the way of a mission, with its pads. Once he sits in a machine that does the live job, all
// others go home from its site, which is as large as its trigger. Once he boards a car to which he was led, whatever he
// came in goes. One in each world with missions.
class IdleMachines final : public Component {
public:
    void OnWake() override;
};
