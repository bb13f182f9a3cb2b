#pragma once

#include "Game/Missions/Ground/DrivenWork.h"
#include "Game/Missions/MissionProgressInterface.h"

#include <vector>

// Ground that is levelled by driving a bulldozer about in the trigger. Its object is on only while the job is open, so
// what is to be seen before and after must not stand below it. The object's name keys the store and must be unique.
class BulldozerGround final : public Component, public MissionProgressInterface {
public:
    bool IsBulldozerGroundActive() const;
    bool IsBulldozerGroundCompleted() const;

    void EnableBulldozer();
    void BulldozerCompleted();
    void Reset();
    void UpdateState();
    void UpdateVisualProgress();
    float GetMissionProgress(std::string_view missionType) override;

    void OnWake() override;
    void OnTriggerStay(Collider& other) override;

    SceneEvent<> OnBulldozerCompletedEvent;
    LayerMask triggerLayerMask;
    float distanceBulldozerTarget = 100; // Metres, without upgrades.
    std::vector<Ref<SceneObject>> disableWhenStarted;
    std::vector<Ref<SceneObject>> disableWhenCompleted;
    std::vector<Ref<SceneObject>> enableWhenCompleted;
    Ref<SceneObject> bulldozerHighlights;
    std::vector<Ref<SkinnedMeshRenderer>> bulldozerGroundRenderers; // Flatten by their first blend shape.
    Ref<SceneObject> solidGround; // Carries their collider, and is pressed flat with them.

    float distanceBulldozer = 0; // Not stored.

private:
    float LevelledShare() const;

    Odometer odometer;
};
