#pragma once

#include "Game/Base/Names.h"

// No longer than 1.
inline Vector2 Shortened(Vector2 vector)
{
    return vector.SquaredLength() > 1 ? vector.Normalized() : vector;
}

// What a stick or a touch zone tells for a deflection, by its settings.
template<class Control>
Vector3 StickOutput(const Control& control, Vector2 value)
{
    return Vector3{control.invertXOutputValue ? -value.x : value.x, control.invertYOutputValue ? -value.y : value.y, 0}
    * control.magnitudeMultiplier;
}
