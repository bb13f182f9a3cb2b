#include "Wrecker.h"

#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"
#include "Game/Missions/MissionTypes.h"

#include <cmath>
#include <limits>

namespace {

constexpr float DegreesPerMetre = 20; // What a turn costs, against the way.
constexpr double Patience = 5;        // Seconds.
constexpr double ReverseSeconds = 1.5;

} // namespace

Wrecker::Wrecker(SceneObject& machine, DemolitionBuilding& building)
    : machine(machine)
    , building(building)
    , progressTime(Clock::Time())
{
}

void Wrecker::Steer()
{
    const float now = building->GetMissionProgress(MissionTypes::Demolition);
    if (std::exchange(progress, now) < now)
        progressTime = Clock::Time();
    if (Clock::Time() > progressTime + Patience) {
        progressTime = reverseUntil = Clock::Time() + ReverseSeconds;
        block = nullptr;
    }
    if (Clock::Time() < reverseUntil)
        return DrivingKeys::Hold(-1, 0);
    if (!block || !block->GetComponent<DemolitionBuildingPart>()->IsFixed())
        block = ChooseBlock();
    if (!block)
        return DrivingKeys::Hold(0, 0);
    DrivingKeys::HeadFor(*machine, block->Position());
}

SceneObject* Wrecker::ChooseBlock() const
{
    SceneObject* best = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const auto& part : building->foundations) {
        if (!part || !part->IsFixed())
            continue;
        const float way = (part->Object().Position() - machine->Position()).Length();
        const float cost = way + std::abs(DrivingKeys::TurnTo(*machine, part->Object().Position())) / DegreesPerMetre;
        if (cost < least) {
            least = cost;
            best = &part->Object();
        }
    }
    return best;
}
