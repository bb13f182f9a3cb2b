#pragma once

#include "Game/Missions/Ground/DrivenWork.h"
#include "Game/Missions/MissionProgressInterface.h"

#include <vector>

// A stretch of road that is finished by driving a roller about in the trigger. Its object is on only while the job is
// open or celebrated, so the road must not stand below it. The object's name keys the store and must be unique.
class CompactorVehicleController final : public Component, public MissionProgressInterface {
public:
    bool IsActivated() const;
    bool IsCompleted() const;

    void ActivateCompactor();
    void CompactorCompleted();
    void Reset();
    void UpdateState();
    float GetMissionProgress(std::string_view missionType) override;

    void OnWake() override;
    void OnTriggerStay(Collider& other) override;

    SceneEvent<> OnCompactedCompletedEvent;
    SceneEvent<> OnCompactedCompletedAnimationEndEvent; // When the camera has gone round.
    LayerMask triggerLayerMask;
    float distanceCompactorTarget = 100; // Metres, without upgrades.
    std::vector<Ref<SceneObject>> disableWhenCompleted;
    std::vector<Ref<SceneObject>> enableWhenCompleted;
    Ref<SceneObject> compactingArea; // Shown while the job is open.
    Ref<SceneObject> compactedArea;  // And when it is done.
    Vector3 cameraOffset;            // Of the closing shot; zero keeps the camera's own.
    Ref<SceneObject> missionCompletedEffectsContainer;

    float distanceCompactor = 0; // Not stored.

private:
    Routine Celebrate();

    Odometer odometer;
};
