#include "Career/Skills/Pushing.h"

#include "Career/Me.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaMovingPart.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaTargetZone.h"

namespace {

constexpr float RunUp = 5;      // Metres.
constexpr float Mouth = 4;      // Metres to each side of the pit's middle at which he aims.
constexpr double Patience = 25; // Seconds for one boulder.

// A metre across the boulder's way, to the side on which he is.
Vector3 SideOf(Vector3 boulder, Vector3 way)
{
    const Vector3 across = Cross(Vector3::Up(), way);
    return Dot(Me::Body().Position() - boulder, across) < 0 ? -across : across;
}

DrivingKeys::Steering BackTo(Vector3 place)
{
    const DrivingKeys::Steering away = DrivingKeys::Towards(Me::Body(), Me::Body().Position() * 2 - place);
    return {-away.forwards, away.forwards ? -away.right : away.right};
}

} // namespace

void Pushing::Work(Vector3)
{
    const auto& area = *Site().GetComponent<ClearAreaController>();
    if (!boulder || boulder->isCleared || Clock::Time() > giveUpTime)
        Choose(area);
    if (!boulder)
        return;

    const Vector3 place = boulder->Object().Position();
    Vector3 inPit = area.targetZone->Object().ToLocal(place);
    inPit = area.targetZone->Object().ToWorld({0, 0, std::clamp(inPit.z, -Mouth, Mouth)});
    const Vector3 way = (inPit - place).Flat().Normalized();
    const float lead = Dot(place - Me::Body().Position(), way);
    // Driving forwards past it, he would push it away from the pit.
    if (!isBehindIt && backsUp && lead < RunUp - 2)
        hands.Steer(BackTo(place - way * (RunUp + 2) + SideOf(place, way) * 3));
    else if (!isBehindIt)
        isBehindIt = pilot.GoTo(place - way * RunUp, 1);
    else if (Angle((place - Me::Body().Position()).Flat(), way) > 35)
        boulder = nullptr; // It has slipped off the bucket.
    else
        hands.Steer(DrivingKeys::Towards(Me::Body(), place));
}

void Pushing::Choose(const ClearAreaController& area)
{
    // One that has strayed from the pit's mouth is the last choice.
    const auto effort = [&area](const Ref<ClearAreaMovingPart>& part) {
        const Vector3 place = part->Object().Position();
        return Me::WayTo(place) + 5 * std::max(std::abs(area.targetZone->Object().ToLocal(place).z) - Mouth, 0.0f);
    };
    // A wall may have been behind him all the time.
    backsUp = !boulder || boulder->isCleared || !backsUp;
    boulder = nullptr;
    for (const Ref<ClearAreaMovingPart>& part : area.missionParts) {
        if (!part->isCleared && (!boulder || effort(part) < effort(boulder)))
            boulder = part;
    }
    isBehindIt = false;
    giveUpTime = Clock::Time() + Patience;
}
