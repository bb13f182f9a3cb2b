#pragma once

#include <algorithm>

namespace Halvern::Effects::Math {

// Maps t from one range to another. A first range without length counts as a very short one.
constexpr float TransformedLerp(
    float baseMin, float baseMax, float targetMin, float targetMax, float t, bool clampInput)
{
    constexpr float shortestRange = 0.001f;
    const float share = (t - baseMin) / (baseMax == baseMin ? shortestRange : baseMax - baseMin);
    return targetMin + (targetMax - targetMin) * (clampInput ? std::clamp(share, 0.0f, 1.0f) : share);
}

} // namespace Halvern::Effects::Math
