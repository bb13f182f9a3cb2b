/*
 * Works on flat outlines given as lists of corners: signed area, edges moved in or out, triangles,
 * and whether a point lies inside. Nearly all of it rests on the sign of one cross product, which
 * tells a left turn from a right one. Moving edges and cutting triangles take the inside to be on
 * the left of each edge, so a clockwise outline, whose area is below 0, has to be reversed first.
 */
#include "Engine/Meshes/Outline.h"

#include <algorithm>
#include <numeric>

namespace Engine::Outline {
namespace {

// Above 0 when the way from a over b to c turns left.
float Turn(Vector2 a, Vector2 b, Vector2 c)
{
    // Twice the signed area of the triangle: (0, 0), (1, 0), (0, 1) give 1.
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

Vector2 LeftOf(Vector2 from, Vector2 to)
{
    // The way turned a quarter to the left: from (0, 0) to (1, 0) gives (0, 1).
    return Vector2{from.y - to.y, to.x - from.x}.Normalized();
}

} // namespace

float Area(std::span<const Vector2> corners)
{
    float area = 0;
    // A fan from the first corner. In a hollow outline, triangles that turn right count below 0
    // and cancel what lies outside.
    for (std::size_t i = 2; i < corners.size(); i++)
        area += Turn(corners[0], corners[i - 1], corners[i]) / 2;
    return area;
}

std::vector<Vector2> Shrunk(std::span<const Vector2> corners, float distance)
{
    // Keeps the tip of a sharp corner from shooting off.
    constexpr float LeastSpread = 0.2f;
    std::vector<Vector2> shrunk;
    for (std::size_t i = 0; i < corners.size(); i++) {
        const Vector2 before = LeftOf(corners[(i + corners.size() - 1) % corners.size()], corners[i]);
        const Vector2 after = LeftOf(corners[i], corners[(i + 1) % corners.size()]);
        const float spread = 1 + before.x * after.x + before.y * after.y;
        // Divided by the spread, both edges move by exactly the distance: at a square's corner (0,
        // 0) the spread is 1 and the corner goes to (distance, distance).
        shrunk.push_back(corners[i] + (before + after) * (distance / std::max(spread, LeastSpread)));
    }
    return shrunk;
}

std::vector<std::array<std::size_t, 3>> Triangles(std::span<const Vector2> corners)
{
    std::vector<std::size_t> left(corners.size());
    std::iota(left.begin(), left.end(), 0);
    std::vector<std::array<std::size_t, 3>> triangles;
    // Cuts off one corner after the other whose triangle holds no other corner.
    for (std::size_t at = 0, tries = 0; left.size() >= 3 && tries < left.size();) {
        const std::size_t count = left.size();
        const std::array<std::size_t, 3> ear{left[(at + count - 1) % count], left[at], left[(at + 1) % count]};
        const Vector2 a = corners[ear[0]];
        const Vector2 b = corners[ear[1]];
        const Vector2 c = corners[ear[2]];
        const auto liesInside = [&](std::size_t index) {
            const Vector2 point = corners[index];
            // Points on the rim count as inside; those in the same place as a corner of the ear do
            // not.
            return point != a && point != b && point != c && Turn(a, b, point) >= 0 && Turn(b, c, point) >= 0
                && Turn(c, a, point) >= 0;
        };
        if (Turn(a, b, c) < 0 || std::ranges::any_of(left, liesInside)) {
            at = (at + 1) % count;
            // Counts refusals since the last cut. After a full round without an ear the loop ends,
            // with fewer triangles, instead of running for ever.
            tries++;
            continue;
        }
        triangles.push_back(ear);
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(at));
        // Back to the start when the last one was cut off.
        at %= left.size();
        tries = 0;
    }
    return triangles;
}

bool Contains(std::span<const Vector2> corners, Vector2 point)
{
    bool isInside = false;
    for (std::size_t i = 0; i < corners.size(); i++) {
        const Vector2 a = corners[i];
        const Vector2 b = corners[(i + 1) % corners.size()];
        // Counts edges that cross the point's height to its right; an odd number means inside.
        // With > on both ends, a corner at just that height is not counted twice.
        if ((a.y > point.y) != (b.y > point.y) && (Turn(a, b, point) > 0) == (b.y > a.y))
            isInside = !isInside;
    }
    return isInside;
}

} // namespace Engine::Outline
