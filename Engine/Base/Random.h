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

} // namespace Engine::Random
