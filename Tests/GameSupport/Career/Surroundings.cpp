/*
 * Finds a way round obstacles on a grid of cells one metre wide. FindRoute searches the grid for
 * the cheapest cells, where narrow gaps cost more, and then straightens the result where there is
 * room. Both stages ask for the clearance of cells, which in turn asks the physics whether cells
 * are blocked. The answers are stored and never renewed, so an object of this class is good only
 * while nothing moves.
 */
#include "Career/Surroundings.h"

#include "Career/Me.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Base/GameLayers.h"
#include "Game/Missions/Cargo/Shredder/DestroyingMachineController.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Vehicles/Pads/TriggerInGameButton.h"

#include <cmath>
#include <queue>

namespace {

// Metres.
constexpr float ProbeRadius = 0.7f; // Covers a cell, and clears a kerb.
// The probe reaches down to 0.95 - 0.7 = 0.25 metres, and what is lower does not count.
constexpr float ProbeHeight = 0.95f;
constexpr int FarthestLook = 3;
constexpr float Tight = 0.6f; // Of clearance beyond the body's own half.
constexpr float Roomy = 1.7f;
constexpr float Doorstep = 3; // Around start and goal, where he must make do with the room that there is.

constexpr float HeaviestLoose = 300; // Kilograms.
constexpr std::size_t MostCells = 40000;

// A spare room of 1.7 metres or more costs 1, one of 1.2 costs 2, one of 0.6 costs 3.2. Below that
// the price leaps to 60, so he squeezes through only when the way round is very long.
float CostOfAMetre(float spareRoom)
{
    if (spareRoom < Tight)
        return 60;
    return spareRoom < Roomy ? 1 + 2 * (Roomy - spareRoom) : 1;
}

} // namespace

Surroundings::Surroundings(const SceneObject* boundFor)
    : boundFor(boundFor)
    , body(Me::Body())
{
}

bool Surroundings::IsObstacle(const Collider& collider) const
{
    const SceneObject& object = collider.Object();
    // Without this he would stand in his own way, and could never come close to what he is bound
    // for.
    if (object.IsBelow(body) || (boundFor && object.IsBelow(*boundFor)))
        return false;
    // The shredder takes bricks too.
    if (object.GetComponent<DestroyingMachineController>())
        return MissionController::IsJobLive(MissionTypes::TransportConstructionMaterials);
    // Other triggers can be driven through; only those with a button count. The shredder has to be
    // tested before this.
    if (collider.IsTrigger())
        return object.GetComponent<TriggerInGameButton>() != nullptr;
    const RigidBody* rigid = collider.Body();
    // Things without a rigid body, kinematic ones and those of 300 kilograms or more remain
    // obstacles.
    const bool isLoose = rigid && !rigid->IsKinematic() && rigid->Mass() < HeaviestLoose;
    return !isLoose && !GameLayers::Characters.Has(collider.Layer());
}

bool Surroundings::IsBlocked(Vector3 place) const
{
    return std::ranges::any_of(Physics::OverlapSphere({place.x, ProbeHeight, place.z}, ProbeRadius),
        [this](const Collider* collider) { return IsObstacle(*collider); });
}

bool Surroundings::IsBlocked(Cell cell)
{
    const auto [known, isNew] = blocked.try_emplace(cell);
    if (isNew)
        known->second = IsBlocked(cell.Middle());
    return known->second;
}

float Surroundings::Clearance(Cell cell)
{
    // Starts from 4 metres, which also stands for nothing found within three cells. The loops run
    // only for a cell that is not yet known.
    const auto [known, isNew] = clearances.try_emplace(cell, FarthestLook + 1);
    for (int x = -FarthestLook; isNew && x <= FarthestLook; x++) {
        for (int z = -FarthestLook; z <= FarthestLook; z++) {
            if (IsBlocked(Cell{cell.x + x, cell.z + z}))
                known->second = std::min(known->second, Cell{x, z}.Middle().Length());
        }
    }
    return known->second;
}

std::vector<Vector3> Surroundings::FindRoute(Vector3 from, Vector3 to, float halfWidth)
{
    std::vector<Vector3> route = Search(CellAt(from), CellAt(to), halfWidth);
    // Only a route that arrives ends at the exact goal. Otherwise it keeps the middle of the
    // nearest cell that was reached.
    if (CellAt(route.back()) == CellAt(to))
        route.back() = to.Flat();
    return Straighten(route, halfWidth);
}

// A*, a little greedy.
std::vector<Vector3> Surroundings::Search(Cell start, Cell goal, float halfWidth)
{
    struct Visit {
        float cost = 0;
        Cell before;
        bool isDone = false;
    };
    using Entry = std::pair<float, Cell>;
    // The queue puts its largest entry on top, so the comparison is turned round to get the
    // cheapest.
    const auto isWorse = [](const Entry& one, const Entry& other) { return one.first > other.first; };
    const auto apart = [](Cell one, Cell other) { return Distance(one.Middle(), other.Middle()); };
    // Giving the distance left more weight means fewer cells to visit, at the price of a route
    // that may not be the very cheapest.
    constexpr float greed = 1.3f;

    std::priority_queue<Entry, std::vector<Entry>, decltype(isWorse)> open;
    ByCell<Visit> visits{{start, {}}};
    Cell nearest = start;
    for (open.emplace(0, start); !open.empty() && nearest != goal && visits.size() < MostCells;) {
        const Cell cell = open.top().second;
        open.pop();
        // A cell is queued again whenever a cheaper way to it turns up, so the older entries must
        // be skipped here.
        if (std::exchange(visits[cell].isDone, true))
            continue;
        if (apart(cell, goal) < apart(nearest, goal))
            nearest = cell;
        // Covers the three by three cells around this one. The middle one is itself, which is done
        // already and so stays unchanged.
        for (int way = 0; way < 9; way++) {
            const Cell next{cell.x + way % 3 - 1, cell.z + way / 3 - 1};
            const float fromEnd = std::min(apart(next, start), apart(next, goal));
            // Blocked cells are let through at the start and the goal and right beside them, or he
            // could not get away from a wall that he touches.
            if (IsBlocked(next) && fromEnd > 1.5f)
                continue;
            const float dearest = fromEnd < Doorstep && !IsBlocked(next) ? 5 : Physics::Endless;
            // With a half width of 1 and a clearance of 2 the spare room is 1, so a metre costs
            // 2.4 and a diagonal step about 3.4.
            const float cost =
                visits[cell].cost + apart(cell, next) * std::min(CostOfAMetre(Clearance(next) - halfWidth), dearest);
            const auto [visit, isNew] = visits.try_emplace(next);
            if (isNew || (!visit->second.isDone && cost < visit->second.cost)) {
                visit->second = {cost, cell};
                open.emplace(cost + greed * apart(next, goal), next);
            }
        }
    }
    std::vector<Vector3> route{nearest.Middle()};
    // Follows the links back to the start, whose own link is never read. The places come out last
    // first, hence the reversal.
    for (Cell cell = nearest; cell != start; route.push_back(cell.Middle()))
        cell = visits[cell].before;
    std::ranges::reverse(route);
    return route;
}

// Takes the grid's corners out wherever there is plenty of room.
std::vector<Vector3> Surroundings::Straighten(const std::vector<Vector3>& route, float halfWidth)
{
    const auto between = [&route](std::size_t first, std::size_t last) {
        std::vector<Vector3> places;
        // Leaves the first place out, since the piece before has already added it.
        for (std::size_t i = 1; i <= last - first; i++)
            places.push_back(Lerp(route[first], route[last], static_cast<float>(i) / static_cast<float>(last - first)));
        return places;
    };
    const auto isRoomy = [&](Vector3 place) { return Clearance(CellAt(place)) >= halfWidth + Roomy; };

    std::vector<Vector3> straight{route.front()};
    // Each piece is stretched for as long as all places on the straight line are roomy. A single
    // grid step is taken untested, so tight stretches keep the route that the search found.
    for (std::size_t first = 0, last = 1; last < route.size(); first = last++) {
        while (last + 1 < route.size() && std::ranges::all_of(between(first, last + 1), isRoomy))
            last++;
        std::ranges::copy(between(first, last), std::back_inserter(straight));
    }
    return straight;
}
