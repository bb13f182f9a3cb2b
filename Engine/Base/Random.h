#pragma once

#include "Engine/Base/Vectors.h"

#include <cstdint>

// The one source of randomness. Main thread only.
namespace Engine::Random {

void SetSeed(std::uint64_t seed);

// In [0, 1].
float Value();
// In [minimum, maximum], both ends included.
float Range(float minimum, float maximum);
// In [minimum, maximum): the upper end is left out. Returns minimum when the range is empty.
int Range(int minimum, int maximum);
Vector3 InsideUnitSphere();
Vector3 OnUnitSphere();
Vector2 InsideUnitCircle();
Quaternion Rotation();

// One of the values. Throws when there is none.
template<class Values>
const auto& Pick(const Values& values)
{
    return values.at(static_cast<std::size_t>(Range(0, static_cast<int>(values.size()))));
}

} // namespace Engine::Random
