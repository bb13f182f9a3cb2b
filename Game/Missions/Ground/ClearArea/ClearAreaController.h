#pragma once

#include "Game/Base/Names.h"
#include "Game/Missions/MissionProgressInterface.h"

#include <vector>

class ClearAreaMovingPart;
class ClearAreaTargetZone;

// Heavy things to push into a zone; about half of them are enough. They grow lighter as the player works at them.
// Nothing is stored.
class ClearAreaController final : public Component, public MissionProgressInterface {
public:
    // Begins anew, always with the first variant.
    void ActivateMissionType(int missionType);
    void ResetClearArea();
    void DestroyArea();
    void PartCleared(ClearAreaMovingPart& movingPart);
    // A part was hit with so much damage.
    void AreaIsClearing(float dps);
    // Where a machine should head for, so as to push the handiest part into the zone: first behind it, then at it.
    Vector3 NextPlaceFor(const SceneObject& machine) const;
    // The lightest and the heaviest, in kilograms.
    Vector2 GetCurrentMass(int missionType) const;
    // 1 when half of the parts are in, and while there are none.
    float ClearingProgress() const;
    float GetMissionProgress(std::string_view) override { return isAreaCleared ? 1 : ClearingProgress(); }

    SceneEvent<> OnAreaClearedEvent;
    // One of each for every variant.
    std::vector<Ref<SceneObject>> missionTypes;           // Templates that hold the parts.
    std::vector<float> clearingMissionTimes{60, 90, 120}; // Damage after which the parts are lightest.
    std::vector<Vector2> minMaxMassPerMissionType{{100, 300}, {250, 500}, {300, 600}};
    Ref<ClearAreaTargetZone> targetZone; // Shown while the job runs.

    // Running state.
    bool isAreaCleared = false;
    std::vector<Ref<ClearAreaMovingPart>> missionParts;
    std::vector<Ref<ClearAreaMovingPart>> clearedParts;

private:
    static constexpr int missionTypeIndex = 0;

    void SetMassOfParts(float mass) const;
    void ShowTargetZone(bool isShown) const;
    Vector3 NearestInZone(Vector3 place) const;

    Ref<SceneObject> missionPartsParent;
    float clearingTimeLeft = 0;
    float clearingTimeTotal = 0;
};
