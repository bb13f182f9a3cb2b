#pragma once

#include "Game/Base/Names.h"

// On the body of a road roller.
class VehicleCompactor final : public Component {
public:
    // From 1 to 7, by the level of the engine.
    static float CompactorEffectiveness();
};
