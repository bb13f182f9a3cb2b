/*
 * One generator, seeded with 1 until SetSeed is called, feeds everything here, so each call shifts
 * what later calls receive. Points in the sphere and circle are drawn from the enclosing cube or
 * square until one lies inside, so the number of draws varies.
 */
#include "Engine/Base/Random.h"

#include <random>

namespace Engine::Random {
namespace {

std::mt19937_64 generator(1);

} // namespace

void SetSeed(std::uint64_t seed)
{
    generator.seed(seed);
}

float Value()
{
    // The library's distributions differ between implementations; these bits do not.
    return static_cast<float>(generator() >> 40) / static_cast<float>((1 << 24) - 1);
}

float Range(float minimum, float maximum)
{
    return minimum + (maximum - minimum) * Value();
}

int Range(int minimum, int maximum)
{
    if (maximum <= minimum)
        return minimum;
    const auto count = static_cast<std::uint64_t>(static_cast<std::int64_t>(maximum) - minimum);
    // Scales 32 random bits by the count and keeps the upper half: 0x80000000 with a count of 6
    // gives 3. The product fits into 64 bits.
    return static_cast<int>(minimum + static_cast<std::int64_t>(((generator() >> 32) * count) >> 32));
}

Vector3 InsideUnitSphere()
{
    while (true) {
        const Vector3 point{Range(-1.0f, 1.0f), Range(-1.0f, 1.0f), Range(-1.0f, 1.0f)};
        if (point.SquaredLength() <= 1)
            return point;
    }
}

Vector3 OnUnitSphere()
{
    while (true) {
        const Vector3 direction = InsideUnitSphere().Normalized();
        if (direction != Vector3::Zero())
            return direction;
    }
}

Vector2 InsideUnitCircle()
{
    while (true) {
        const Vector2 point{Range(-1.0f, 1.0f), Range(-1.0f, 1.0f)};
        if (point.SquaredLength() <= 1)
            return point;
    }
}

Quaternion Rotation()
{
    return Quaternion::AngleAxis(Range(0.0f, 360.0f), OnUnitSphere());
}

} // namespace Engine::Random
