#pragma once

#include "Engine/Base/Vectors.h"

#include <array>
#include <vector>

namespace Engine {

// How high the houses round an eye reach in each direction, to tell what they hide. It errs on the side of showing,
// but for gaps of less than a fifth of a degree.
class Skyline {
public:
    void Begin(Vector3 eye);
    // Only what stands upright counts, and nothing below it is ever seen.
    void Add(const Bounds& box, const Matrix4x4& toWorld);
    // After the last Add.
    void Finish();
    bool Hides(const Bounds& bounds) const;

private:
    static constexpr int Rays = 2048;
    // Metres from the eye.
    static constexpr std::array<float, 10> Rings{8, 12, 17, 24, 33, 45, 60, 80, 110, 150};
    static float RayTowards(Vector3 way);

    Vector3 eye;
    // For each ray and ring, the steepest rise a metre that still ends on something within that ring.
    std::vector<std::array<float, Rings.size()>> slopes;
};

} // namespace Engine
