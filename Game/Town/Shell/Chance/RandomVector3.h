#pragma once

#include "Game/Base/Names.h"

// Draws each component from its own range.
struct RandomVector3 {
    Vector3 minRange;
    Vector3 maxRange{1, 1, 1};

    Vector3 Random() const;
};
