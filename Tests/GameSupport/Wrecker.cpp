/*
 * Chooses, frame by frame, how to drive a machine so that it knocks down a building or clears an
 * area. The two constructors reduce either target to two functions, one listing the pieces still
 * standing and one measuring the work done, and Next knows nothing else of it. When the measure
 * stops growing, Next backs off and turns to another piece.
 */
#include "Wrecker.h"

#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"
#include "Game/Missions/Ground/BulldozerAreaController.h"
#include "Game/Missions/Ground/BulldozerObject.h"
#include "Game/Missions/MissionTypes.h"

#include <cmath>

namespace {

// A piece 10 metres away and 90 degrees off costs 10 + 4.5 = 14.5, so one 13 metres straight ahead
// is preferred.
constexpr float DegreesPerMetre = 20; // What a turn costs, against the way.
constexpr double Patience = 5;        // Seconds.
constexpr double ReverseSeconds = 1.5;

std::vector<SceneObject*> Standing(const DemolitionBuilding& building)
{
    std::vector<SceneObject*> pieces;
    for (const auto& part : building.foundations) {
        if (part && part->IsFixed())
            pieces.push_back(&part->Object());
    }
    return pieces;
}

std::vector<SceneObject*> Standing(const BulldozerAreaController& area)
{
    std::vector<SceneObject*> pieces;
    for (const auto& object : area.bulldozerObjects) {
        if (object && object->TakesHits())
            pieces.push_back(&object->Object());
    }
    return pieces;
}

// Gone or demolished objects count 1, the others the share of their time used up. One gone, one
// with 2 of 8 left and one untouched make 1 + 0.75 + 0 = 1.75.
float Wear(const BulldozerAreaController& area)
{
    float wear = 0;
    for (const auto& object : area.bulldozerObjects)
        wear += object && !object->isDemolished ? 1 - object->bulldozerTime / object->initialBulldozerTime : 1;
    return wear;
}

} // namespace

Wrecker::Wrecker(SceneObject& machine, DemolitionBuilding& building)
    : machine(machine)
    , standing([site = Ref(&building)] { return Standing(*site); })
    , workDone([site = Ref(&building)] { return site->GetMissionProgress(MissionTypes::Demolition); })
{
}

Wrecker::Wrecker(SceneObject& machine, BulldozerAreaController& area)
    : machine(machine)
    , standing([site = Ref(&area)] { return Standing(*site); })
    , workDone([site = Ref(&area)] { return Wear(*site); })
{
}

DrivingKeys::Steering Wrecker::Next()
{
    // The exchange stores the new value and yields the old one, so only growth since the last call
    // counts as progress.
    if (const float now = workDone(); std::exchange(done, now) < now)
        progressTime = Clock::Time();
    if (Clock::Time() > progressTime + Patience) {
        // Patience starts anew after the reversing: stuck at second 20, it backs off until 21.5
        // and gives up again after 26.5 at the earliest.
        progressTime = reverseUntil = Clock::Time() + ReverseSeconds;
        givenUp = std::exchange(piece, nullptr);
    }
    if (Clock::Time() < reverseUntil)
        return {-1, 0};
    const std::vector<SceneObject*> pieces = standing();
    // Keeps to its piece while that stands, rather than weighing all of them anew each frame and
    // wavering between two.
    if (std::ranges::find(pieces, piece.Get()) == pieces.end())
        piece = Handiest(pieces);
    return piece ? DrivingKeys::Towards(*machine, piece->Position()) : DrivingKeys::Steering();
}

SceneObject* Wrecker::Handiest(const std::vector<SceneObject*>& pieces) const
{
    const auto cost = [this](const SceneObject* candidate) {
        const Vector3 place = candidate->Position();
        const float turn = std::abs(DrivingKeys::TurnTo(*machine, place));
        // Pairs compare their first part first, and false is less than true, so the piece given up
        // last is taken only when no other stands.
        return std::pair(candidate == givenUp.Get(), Distance(place, machine->Position()) + turn / DegreesPerMetre);
    };
    return pieces.empty() ? nullptr : std::ranges::min(pieces, {}, cost);
}
