#pragma once

#include "Game/Base/Names.h"

// Draws each component from its own range.
struct RandomVector2 {
    Vector2 minRange;
    Vector2 maxRange{1, 1};

    Vector2 Range() const;
};
