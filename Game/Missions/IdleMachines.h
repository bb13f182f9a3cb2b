#pragma once

#include "Game/Base/Names.h"

enum class Trucks { Stay, GoToo };

// Parked machines, or their pads, would be in the way of a job. Once he sits in one that does it, all others go home
// from its site, which is as large as its trigger. Beside the HintController.
class IdleMachines final : public Component {
public:
    // Those within the place, or up to 3 m beside it.
    static void SendHome(const Engine::Bounds& place, Trucks trucks = Trucks::GoToo);

    void OnWake() override;
};
