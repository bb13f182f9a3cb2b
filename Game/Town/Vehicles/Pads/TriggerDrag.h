#pragma once

#include "Game/Base/Names.h"

// Mud: slows job vehicles inside its trigger, and for a second after.
class TriggerDrag final : public Component {
public:
    void OnTriggerStay(Collider& other) override;

    float dragAmount = 3;
    float angularDragAmount = 3;
};
