#pragma once

#include "Engine/Base/Vectors.h"

namespace Engine {

enum class Alignment {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};

// (0, 0) for the lower left, (1, 1) for the upper right.
constexpr Vector2 ShareOf(Alignment alignment)
{
    const int place = static_cast<int>(alignment);
    return {static_cast<float>(place % 3) / 2, 1 - static_cast<float>(place / 3) / 2};
}

} // namespace Engine
