/*
 * Pairs two vectors as the bounds for a random one.
 */
#pragma once

#include "Game/Names.h"

struct RandomVector3 {
    Vector3 minRange;
    Vector3 maxRange{1, 1, 1};

    Vector3 Random() const;
};
