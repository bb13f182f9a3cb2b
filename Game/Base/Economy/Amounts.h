#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

// Sums and roundings of prices and rewards. Whatever does not fit into an int is held at its limits.
namespace Amounts {

// Drops the fraction; 0 for what is not a number.
inline int Whole(double value)
{
    using Limits = std::numeric_limits<int>;
    return std::isnan(value) ? 0 : static_cast<int>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

inline int Sum(int a, int b)
{
    return Whole(static_cast<double>(a) + b);
}

inline int Difference(int a, int b)
{
    return Whole(static_cast<double>(a) - b);
}

// The nearest multiple of the step. Halves go to the even neighbour: with a step of 10, 125 gives 120 and 135 gives
// 140.
inline float RoundedTo(float step, float value)
{
    return std::nearbyint(value / step) * step;
}

} // namespace Amounts
