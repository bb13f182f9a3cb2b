/*
 * Finds the shortest way over a set of overlapping rectangles and gives the next point to head
 * for. On waking it records each overlap of two areas as a crossing and fills a table of distances
 * between them. A query finds the areas at both places and tries the pairs of first and last
 * crossing against that table. Crossings hold indices into the areas, so these must be set before
 * waking and stay in order.
 */
#include "Game/Missions/Hints/ClearWays.h"

#include "Engine/Types/Types.h"

#include <algorithm>
#include <limits>

namespace {

constexpr float NoWay = std::numeric_limits<float>::infinity();
// Metres.
constexpr float FromEdges = 1.5f; // Half of what is broad.
constexpr float Astray = 3;       // Off all areas. Less is a verge.

Vector4 Overlap(const Vector4& one, const Vector4& other)
{
    // Areas that lie apart come out inverted: from 0 to 4 and from 6 to 9 gives a west edge of 6
    // and an east edge of 4.
    return {std::max(one.x, other.x), std::max(one.y, other.y), std::min(one.z, other.z), std::min(one.w, other.w)};
}

float DistanceTo(const Vector4& area, Vector3 place)
{
    const Vector3 nearest{std::clamp(place.x, area.x, area.z), 0, std::clamp(place.z, area.y, area.w)};
    return Distance(nearest, place.Flat());
}

Vector3 MiddleOf(const Vector4& area)
{
    return {(area.x + area.z) / 2, 0, (area.y + area.w) / 2};
}

// The point that is nearest to the place, but clear of the edges.
Vector3 NearestWithin(const Vector4& area, Vector3 place)
{
    const Vector3 middle = MiddleOf(area);
    // An area 10 m broad leaves 3.5 m on either side of the middle. One of 3 m or less leaves 0,
    // so the point falls on the middle line.
    const float x = std::max((area.z - area.x) / 2 - FromEdges, 0.0f);
    const float z = std::max((area.w - area.y) / 2 - FromEdges, 0.0f);
    return {std::clamp(place.x, middle.x - x, middle.x + x), 0, std::clamp(place.z, middle.z - z, middle.z + z)};
}

} // namespace

void ClearWays::OnWake()
{
    Ins = this;
    FindCrossings();
    MeasureWays();
}

void ClearWays::FindCrossings()
{
    for (std::size_t first = 0; first < areas.size(); first++) {
        for (std::size_t second = first + 1; second < areas.size(); second++) {
            const Vector4 shared = Overlap(areas[first], areas[second]);
            // Areas that merely touch at an edge share no ground and make no crossing.
            if (shared.x < shared.z && shared.y < shared.w)
                crossings.push_back({shared, MiddleOf(shared), {first, second}, {}});
        }
    }
}

void ClearWays::MeasureWays()
{
    for (Crossing& from : crossings) {
        for (const Crossing& to : crossings) {
            // Crossings with a common area are joined by a straight line. Each is also in its own
            // areas, so its way to itself is 0.
            const bool isStraight = from.IsIn(to.areas[0]) || from.IsIn(to.areas[1]);
            from.ways.push_back(isStraight ? Distance(from.middle, to.middle) : NoWay);
        }
    }
    // The crossing passed over must be the outermost loop, or longer chains would be missed. With
    // 5 m from first to second and 7 m on to a third, an infinite way from first to third becomes
    // 12.
    for (std::size_t over = 0; over < crossings.size(); over++) {
        for (Crossing& from : crossings) {
            for (std::size_t to = 0; to < crossings.size(); to++)
                from.ways[to] = std::min(from.ways[to], from.ways[over] + crossings[over].ways[to]);
        }
    }
}

std::vector<std::size_t> ClearWays::AreasAt(Vector3 place) const
{
    float nearest = NoWay;
    for (const Vector4& area : areas)
        nearest = std::min(nearest, DistanceTo(area, place));
    std::vector<std::size_t> found;
    for (std::size_t i = 0; i < areas.size(); i++) {
        // Inside an area the nearest distance is 0, so all areas that hold the place are found;
        // outside, the nearest and its equals.
        if (DistanceTo(areas[i], place) <= nearest)
            found.push_back(i);
    }
    return found;
}

Vector3 ClearWays::NextTowards(Vector3 goal, Vector3 from) const
{
    const Vector3 start = Object().ToLocal(from).Flat();
    const Vector3 end = Object().ToLocal(goal).Flat();
    const std::vector<std::size_t> starts = AreasAt(start);
    const std::vector<std::size_t> ends = AreasAt(end);
    const Vector4& nearest = areas[starts.front()];
    // A goal that is closer than the area is not put off by a detour: 5 m astray with the goal 4 m
    // away, this step is passed over.
    if (const float stray = DistanceTo(nearest, start); stray > Astray && stray < Distance(start, end))
        return Object().ToWorld(NearestWithin(nearest, start));
    if (std::ranges::find_first_of(starts, ends) != starts.end())
        return goal;

    const auto isInOne = [](const Crossing& crossing, const std::vector<std::size_t>& of) {
        return std::ranges::any_of(of, [&](std::size_t area) { return crossing.IsIn(area); });
    };
    const Crossing* next = nullptr;
    float shortest = NoWay;
    for (const Crossing& first : crossings) {
        for (std::size_t last = 0; isInOne(first, starts) && last < crossings.size(); last++) {
            // An unconnected pair makes this infinite, which is never below the shortest, so it is
            // not chosen.
            const float way = Distance(start, first.middle) + first.ways[last] + Distance(crossings[last].middle, end);
            if (way < shortest && isInOne(crossings[last], ends)) {
                shortest = way;
                next = &first;
            }
        }
    }
    // Aims at the point of the crossing nearest to the goal, not at its middle. Without any
    // connection the goal itself is given.
    return next ? Object().ToWorld(NearestWithin(next->shared, end)) : goal;
}

void DescribeClearWays(Engine::Types& types)
{
    types.Add<ClearWays>("ClearWays").Base<Component>().Field("areas", &ClearWays::areas);
}
