#pragma once

#include "Game/Base/Names.h"
#include "Game/Town/Shell/Chance/RandomVector3.h"

#include <vector>

// Draws from one of several ranges.
struct RandomListVector3 {
    std::vector<RandomVector3> randoms;

    bool CanUse() const { return !randoms.empty(); }
    // From one of the ranges; zero without any.
    Vector3 Random() const;
    Vector2 RandomVec2() const;
};
