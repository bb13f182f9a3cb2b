#include "Wrecker.h"

#include "Engine/Input/Input.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"
#include "Game/Missions/MissionTypes.h"

#include <cmath>
#include <limits>

namespace {

constexpr float AimedWell = 7; // Degrees.
constexpr float AimedBadly = 35;
constexpr float DegreesPerMetre = 20; // What a turn costs, against the way.
constexpr double Patience = 5;        // Seconds.
constexpr double ReverseSeconds = 1.5;

void SetHeld(Key key, bool isHeld)
{
    if (isHeld && !Input::IsHeld(key))
        Input::Press(key);
    else if (!isHeld && Input::IsHeld(key))
        Input::Release(key);
}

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
        return Hold(-1, 0);
    if (!block || !block->GetComponent<DemolitionBuildingPart>()->IsFixed())
        block = ChooseBlock();
    if (!block)
        return Hold(0, 0);
    const float turn = TurnTo(*block);
    Hold(std::abs(turn) < AimedBadly, (turn > AimedWell) - (turn < -AimedWell));
}

SceneObject* Wrecker::ChooseBlock() const
{
    SceneObject* best = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const auto& part : building->foundations) {
        if (!part || !part->IsFixed())
            continue;
        const float way = (part->Object().Position() - machine->Position()).Length();
        const float cost = way + std::abs(TurnTo(part->Object())) / DegreesPerMetre;
        if (cost < least) {
            least = cost;
            best = &part->Object();
        }
    }
    return best;
}

float Wrecker::TurnTo(const SceneObject& block) const
{
    const Vector3 place = machine->ToLocal(block.Position());
    return std::atan2(place.x, place.z) * RadiansToDegrees;
}

void Wrecker::Hold(int forwards, int right)
{
    SetHeld(Key::W, forwards > 0);
    SetHeld(Key::S, forwards < 0);
    SetHeld(Key::D, right > 0);
    SetHeld(Key::A, right < 0);
}
