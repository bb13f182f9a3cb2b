#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"

#include "Engine/Types/Types.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaMovingPart.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaTargetZone.h"

#include <algorithm>

namespace {

constexpr float EnoughProgress = 0.95f;
constexpr Vector2 Reach{1.6f, 4.5f}; // Metres to each side of a machine's middle, and ahead of it.

} // namespace

void ClearAreaController::ActivateMissionType(int)
{
    if (missionTypes.empty() || !missionTypes.front() || clearingMissionTimes.empty()
        || minMaxMassPerMissionType.empty())
        return Log::Error(Object().Path() + " has no variant of its job.");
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
    DestroyArea();
    ShowTargetZone(false);
}

void ClearAreaController::AreaIsClearing(float dps)
{
    clearingTimeLeft = std::max(0.0f, clearingTimeLeft - dps);
    const Vector2 masses = GetCurrentMass(missionTypeIndex);
    SetMassOfParts(Lerp(masses.x, masses.y, InverseLerp(0, clearingTimeTotal, clearingTimeLeft)));
}

const SceneObject* ClearAreaController::PartToFetch(const SceneObject& machine) const
{
    const SceneObject* nearest = nullptr;
    for (const auto& part : missionParts) {
        if (!part || part->isCleared)
            continue;
        const Vector3 place = machine.ToLocal(part->Object().Position());
        if (place.z > 0 && place.z < Reach.y && std::abs(place.x) < Reach.x)
            return nullptr;
        if (!nearest || place.Length() < machine.ToLocal(nearest->Position()).Length())
            nearest = &part->Object();
    }
    return nearest;
}

Vector2 ClearAreaController::GetCurrentMass(int missionType) const
{
    const auto& table = minMaxMassPerMissionType;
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
