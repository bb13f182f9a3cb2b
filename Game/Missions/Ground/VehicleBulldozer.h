#pragma once

#include "Game/Base/Names.h"

// On the body of a machine that can level a BulldozerGround.
class VehicleBulldozer final : public Component {
public:
    // From 1 to 7, by the mean level of the first three upgrades.
    static float BulldozerEffectiveness();
};
