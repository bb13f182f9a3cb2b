/*
 * Tells whether a box is hidden behind nearer, upright boxes as seen from one eye. Begin sets the
 * eye, each Add notes on the rays that meet its box how steeply one must look to see over it,
 * Finish carries these slopes outwards, and Hides compares them with the steepest slope of the box
 * in question. A slope is height over horizontal distance, both from the eye.
 */
#include "Engine/Render/Frame/Skyline.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace Engine {
namespace {

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;
constexpr float Endless = std::numeric_limits<float>::infinity();

} // namespace

float Skyline::RayTowards(Vector3 way)
{
    // The added turn keeps the number positive even after a spread of half a turn is taken off, so
    // casting to int rounds down and the remainder gives a valid index. Straight along x: 512 +
    // 2048 = 2560, which is ray 512.
    return std::atan2(way.x, way.z) * (Rays / FullTurn) + Rays;
}

void Skyline::Begin(Vector3 from)
{
    eye = from;
    slopes.clear();
}

void Skyline::Add(const Bounds& box, const Matrix4x4& toWorld)
{
    static const auto directions = [] {
        std::array<Vector3, Rays> all;
        for (std::size_t i = 0; i < all.size(); i++) {
            const float angle = static_cast<float>(i) * FullTurn / Rays;
            all[i] = {std::sin(angle), 0, std::cos(angle)};
        }
        return all;
    }();
    const Vector3 up = toWorld.TransformVector(Vector3::Up() * box.extents.y);
    const Vector3 middle = toWorld.TransformPoint(box.center) - eye;
    const float distance = middle.Flat().Length();
    if (up.Normalized().y < 0.9999f || distance > Rings.back())
        return;
    if (slopes.empty()) {
        slopes.emplace_back().fill(-Endless);
        slopes.resize(Rays, slopes.front());
    }

    const Matrix4x4 toBox = toWorld.Inverse();
    const Vector3 start = toBox.TransformPoint(eye) - box.center;
    const float rise = middle.y + up.y;
    const float radius = toWorld.TransformVector(box.extents.Flat()).Length();
    const float spread = radius < distance ? std::asin(radius / distance) * (Rays / FullTurn) : Rays / 2;
    const float towards = RayTowards(middle);
    for (auto ray = static_cast<int>(towards - spread); ray <= static_cast<int>(towards + spread); ray++) {
        const auto index = static_cast<std::size_t>(ray) % Rays;
        // Not normalized, so that entry and exit stay metres from the eye, whatever the scale of
        // the box.
        const Vector3 way = toBox.TransformVector(directions[index]);
        const auto [entryX, exitX] =
            std::minmax({(-box.extents.x - start.x) / way.x, (box.extents.x - start.x) / way.x});
        const auto [entryZ, exitZ] =
            std::minmax({(-box.extents.z - start.z) / way.z, (box.extents.z - start.z) / way.z});
        const float entry = std::max(entryX, entryZ);
        const float exit = std::min(exitX, exitZ);
        // A wall right before the eye is cut away by the camera.
        constexpr float Nearest = 1;
        if (!(entry > Nearest && entry < exit))
            continue;
        // Seen from below it ends with its front edge, from above with its back edge.
        const float edge = rise > 0 ? entry : exit;
        // Rounds outwards: an edge at 20 metres counts from the ring of 24 on. Edges beyond the
        // last ring are dropped.
        const auto ring = static_cast<std::size_t>(std::ranges::lower_bound(Rings, edge) - Rings.begin());
        if (ring < Rings.size())
            slopes[index][ring] = std::max(slopes[index][ring], rise / edge);
    }
}

void Skyline::Finish()
{
    for (auto& ray : slopes) {
        for (std::size_t ring = 1; ring < ray.size(); ring++)
            ray[ring] = std::max(ray[ring], ray[ring - 1]);
    }
}

bool Skyline::Hides(const Bounds& bounds) const
{
    const Vector3 middle = bounds.center - eye;
    const float distance = middle.Flat().Length();
    const float radius = bounds.extents.Flat().Length();
    if (slopes.empty() || distance - radius < Rings.front())
        return false;
    // Rounds inwards, so that only edges in front of the whole box count. At a distance of 30 with
    // a radius of 4 it begins at 26, which gives the ring of 24.
    const auto ring = static_cast<std::size_t>(std::ranges::upper_bound(Rings, distance - radius) - Rings.begin()) - 1;
    const float rise = middle.y + bounds.extents.y;
    // The steepest that its top can appear: at the near side if it's above the eye, at the far
    // side if below.
    const float slope = rise / (rise > 0 ? distance - radius : distance + radius);
    const float spread = std::asin(radius / distance) * (Rays / FullTurn);
    const float towards = RayTowards(middle);
    for (auto ray = static_cast<int>(towards - spread); ray <= static_cast<int>(towards + spread) + 1; ray++) {
        if (slope >= slopes[static_cast<std::size_t>(ray) % Rays][ring])
            return false;
    }
    return true;
}

} // namespace Engine
