/*
 * Runs a job of pushing parts into a target zone. ActivateMissionType clones the template, gathers
 * its parts at their heaviest and shows the zone; AreaIsClearing makes them all lighter as damage
 * comes in, and PartCleared counts arrivals until enough are in, when the parts are destroyed and
 * the zone is hidden. NextPlaceFor stands apart from that flow: it only reads the state, and
 * weighs the ways to the remaining parts to tell a machine where to go next.
 */
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"

#include "Engine/Types/Types.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaMovingPart.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaTargetZone.h"
#include "Game/Town/Vehicles/Machines/VehicleController.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

constexpr float EnoughProgress = 0.95f;
constexpr float RunUp = 5;      // Metres behind a part.
constexpr float WellAimed = 30; // Degrees.
constexpr float StrayCost = 5;  // Of a metre beside the mouth or behind it, in metres.
constexpr float Mouth = 4;      // Metres to each side of the zone's middle.

struct Course {
    Vector3 next;
    float length = std::numeric_limits<float>::max();
};

float Bearing(Vector3 way)
{
    // Degrees from the z axis towards x: due x gives 90.
    return std::atan2(way.x, way.z) * RadiansToDegrees;
}

// To a place that he must reach in this direction, at full speed too: straight on to a circle as wide as the machine
// turns, which ends there.
Course CourseTo(Vector3 place, Vector3 direction, const SceneObject& machine)
{
    const auto* controller = machine.GetComponent<VehicleController>();
    // Without a controller the radius is 0 and the course becomes a straight line.
    const float radius = controller ? controller->TurningRadius() : 0;
    Course shortest;
    for (const float side : {-1.0f, 1.0f}) {
        const Vector3 middle = (place + Cross(Vector3::Up(), direction) * side * radius - machine.Position()).Flat();
        // Inside the circle there is no tangent, so the distance is held just above the radius;
        // that keeps the root and the arcsine defined.
        const float distance = std::max(middle.Length(), radius + 0.01f);
        // The tangent to the circle: 13 metres from its middle with a radius of 5 leaves 12 to
        // drive straight.
        const float straight = std::sqrt(distance * distance - radius * radius);
        const float heading = Bearing(middle) - side * std::asin(radius / distance) * RadiansToDegrees;
        constexpr float slack = 10; // Degrees. Who is a little past the end of the circle need not go round again.
        // First the turn onto the tangent, then the arc along the circle. Being 5 degrees past its
        // end gives -5 for the arc instead of 355.
        const float turns = std::abs(DeltaAngle(Bearing(machine.Forward()), heading))
            + Repeat(side * (Bearing(direction) - heading) + slack, 360) - slack;
        const float length = straight + turns / RadiansToDegrees * radius;
        const Vector3 ahead = Quaternion::Euler(0, heading, 0) * Vector3::Forward();
        if (length < shortest.length)
            shortest = {machine.Position() + ahead * std::max(straight, RunUp), length};
    }
    return shortest;
}

} // namespace

void ClearAreaController::ActivateMissionType(int)
{
    if (missionTypes.empty() || !missionTypes.front() || clearingMissionTimes.empty()
        || minMaxMassPerMissionType.empty())
        return Log::Error(Object().Path() + " has no variant of its job.");
    // Clears the parts of an earlier run before new ones are gathered.
    ResetClearArea();
    missionPartsParent = Clone(*missionTypes[missionTypeIndex], {.parent = &Object(), .isActive = true});
    const auto parts = missionPartsParent->GetComponentsInChildren<ClearAreaMovingPart>(true);
    missionParts.assign(parts.begin(), parts.end());
    clearingTimeLeft = clearingTimeTotal = clearingMissionTimes[missionTypeIndex];
    SetMassOfParts(GetCurrentMass(missionTypeIndex).y);
    ShowTargetZone(true);
}

void ClearAreaController::ResetClearArea()
{
    isAreaCleared = false;
    DestroyArea();
}

void ClearAreaController::DestroyArea()
{
    Destroy(missionPartsParent.Get());
    // A part that was knocked loose has left its parent.
    for (auto* parts : {&missionParts, &clearedParts}) {
        for (const auto& part : std::exchange(*parts, {}))
            Destroy(part ? &part->Object() : nullptr);
    }
}

float ClearAreaController::ClearingProgress() const
{
    // Of 21 parts 10 give 0.952, which passes EnoughProgress; 9 give 0.857, which does not.
    return missionParts.empty() ? 1
                                : 2 * static_cast<float>(clearedParts.size()) / static_cast<float>(missionParts.size());
}

void ClearAreaController::PartCleared(ClearAreaMovingPart& movingPart)
{
    if (std::ranges::find(clearedParts, &movingPart, &Ref<ClearAreaMovingPart>::Get) == clearedParts.end())
        clearedParts.emplace_back(movingPart);
    if (isAreaCleared || ClearingProgress() < EnoughProgress)
        return;
    isAreaCleared = true;
    OnAreaClearedEvent.Raise();
    // The parts go only after the event, and movingPart is among them.
    DestroyArea();
    ShowTargetZone(false);
}

void ClearAreaController::AreaIsClearing(float dps)
{
    clearingTimeLeft = std::max(0.0f, clearingTimeLeft - dps);
    const Vector2 masses = GetCurrentMass(missionTypeIndex);
    // With 60 to work off and masses of 100 to 300, 15 damage leaves three quarters, hence 250.
    SetMassOfParts(Lerp(masses.x, masses.y, InverseLerp(0, clearingTimeTotal, clearingTimeLeft)));
}

Vector3 ClearAreaController::NextPlaceFor(const SceneObject& machine) const
{
    if (!targetZone)
        return Object().Position();
    // The zone itself is the answer if no part is left to push.
    Course best{targetZone->Object().Position()};
    for (const auto& part : missionParts) {
        if (!part || part->isCleared)
            continue;
        const Vector3 place = part->Object().Position();
        const Vector3 way = (NearestInZone(place) - place).Flat().Normalized();
        const Vector3 ahead = (place - machine.Position()).Flat();
        const bool isBehindIt = Angle(ahead, way) < WellAimed;
        // A machine that is lined up drives at the part. RunUp is taken off because the other
        // course is measured only to the point behind the part: 12 metres away costs 7.
        Course course =
            isBehindIt ? Course{place, ahead.Length() - RunUp} : CourseTo(place - way * RunUp, way, machine);
        const Vector3 inZone = targetZone->Object().ToLocal(place);
        // At z 6 and x -3 a part is 2 metres beside the mouth, which adds 10 to the length.
        const float stray = std::max(std::abs(inZone.z) - Mouth, inZone.x);
        course.length += StrayCost * std::max(stray, 0.0f);
        if (course.length < best.length)
            best = course;
    }
    return best.next;
}

Vector3 ClearAreaController::NearestInZone(Vector3 place) const
{
    const SceneObject& zone = targetZone->Object();
    // The mouth is a line along the zone's z axis, so a place at z 6 is led to 4. The caller must
    // have checked targetZone.
    return zone.ToWorld({0, 0, std::clamp(zone.ToLocal(place).z, -Mouth, Mouth)});
}

Vector2 ClearAreaController::GetCurrentMass(int missionType) const
{
    const auto& table = minMaxMassPerMissionType;
    // Wraps round, so index 4 in a table of three reads entry 1.
    return table.empty() ? Vector2() : table[static_cast<std::size_t>(missionType) % table.size()];
}

void ClearAreaController::SetMassOfParts(float mass) const
{
    for (const auto& part : missionParts) {
        if (part)
            part->SetNewMass(mass);
    }
}

void ClearAreaController::ShowTargetZone(bool isShown) const
{
    if (targetZone)
        targetZone->Object().SetActive(isShown);
}

void DescribeClearAreaController(Engine::Types& types)
{
    using Area = ClearAreaController;
    types.Add<Area>("ClearAreaController")
        .Base<Component>()
        .Field("OnAreaClearedEvent", &Area::OnAreaClearedEvent)
        .Field("missionTypes", &Area::missionTypes)
        .Field("clearingMissionTimes", &Area::clearingMissionTimes)
        .Field("minMaxMassPerMissionType", &Area::minMaxMassPerMissionType)
        .Field("targetZone", &Area::targetZone)
        .Operation("ActivateMissionType", &Area::ActivateMissionType)
        .Operation("ResetClearArea", &Area::ResetClearArea);
}
