/*
 * Keeps a sliding window of waypoints ahead of a car, each with its distance along the way, and
 * places the car by projecting its position onto the first legs. Begin opens the window, Follow
 * drops the stop left behind, and ChooseAgain cuts off what comes after the next junction's entry;
 * all three let Plan draw the rest. Marks are not renumbered when stops go, so a mark that a
 * caller holds stays valid until the next Begin.
 */
#include "Game/Town/Vehicles/Traffic/TrafficRoute.h"

#include "Game/Town/People/AIWaypointSystem.h"

#include <algorithm>

namespace {

constexpr float PlannedAhead = 45;    // Metres.
constexpr std::size_t MostStops = 32; // Waypoints that all lie on one spot never fill those metres.
constexpr float ShortestCrossing = 9; // A waypoint nearer to the entry lies inside the junction.

} // namespace

void TrafficRoute::Begin(AIWaypointSystem& from)
{
    stops.clear();
    progress = 0;
    Add(from);
    Plan();
}

void TrafficRoute::Add(AIWaypointSystem& waypoint)
{
    const Vector3 place = waypoint.Object().Position();
    const float mark = stops.empty() ? 0 : End() + Distance(stops.back().place, place);
    stops.push_back({waypoint, place, mark, waypoint.nextWaypoints.size() > 1});
}

void TrafficRoute::Plan()
{
    while (End() < progress + PlannedAhead && stops.size() < MostStops && stops.back().waypoint) {
        AIWaypointSystem& next = stops.back().waypoint->GetNextAIWaypoint({});
        // A waypoint that names itself as its successor ends the road; adding it would only pile
        // up legs of no length.
        if (stops.back().waypoint == &next)
            return;
        Add(next);
    }
}

float TrafficRoute::NearestMark(std::size_t leg, Vector3 position) const
{
    const Stop& from = stops[leg];
    const Stop& to = stops[leg + 1];
    return std::clamp(from.mark + Dot(position - from.place, (to.place - from.place).Normalized()), from.mark, to.mark);
}

void TrafficRoute::Follow(Vector3 position)
{
    if (stops.size() < 2)
        return;
    progress = NearestMark(0, position);
    if (stops.size() > 2) {
        const float onNextLeg = NearestMark(1, position);
        // Moves on when the next leg is at least as near, or when the first is used up. The exact
        // comparison works because NearestMark clamps to that very mark.
        if (Distance(position, At(onNextLeg)) <= Distance(position, At(progress)) || progress == stops[1].mark) {
            stops.erase(stops.begin());
            progress = onNextLeg;
        }
    }
    Plan();
}

void TrafficRoute::ChooseAgain()
{
    // The entry itself stays, as its mark is not greater, and Plan draws a new successor from it.
    if (const auto crossing = NextCrossing())
        std::erase_if(stops, [&](const Stop& stop) { return stop.mark > crossing->entry; });
    Plan();
}

Vector3 TrafficRoute::At(float mark) const
{
    if (stops.empty())
        return {};
    // Finds the first stop strictly beyond the mark, so the leg below always has a length, even
    // where several stops share one mark.
    const auto to = std::ranges::upper_bound(stops, mark, {}, &Stop::mark);
    if (to == stops.begin() || to == stops.end())
        return (to == stops.begin() ? stops.front() : stops.back()).place;
    const Stop& from = *std::prev(to);
    return Lerp(from.place, to->place, InverseLerp(from.mark, to->mark, mark));
}

std::optional<TrafficRoute::Crossing> TrafficRoute::NextCrossing() const
{
    const auto entry =
        std::ranges::find_if(stops, [&](const Stop& stop) { return stop.isFork && stop.mark > progress; });
    if (entry == stops.end())
        return std::nullopt;
    // With an entry at 20 and further stops at 26 and 31, the exit is 31, the first at 29 or more.
    // If none is planned that far, the end of the route serves.
    const auto exit = std::ranges::lower_bound(stops, entry->mark + ShortestCrossing, {}, &Stop::mark);
    return Crossing{entry->mark, exit == stops.end() ? End() : exit->mark, entry->place};
}
