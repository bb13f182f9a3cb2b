#pragma once

#include "Game/Base/Names.h"
#include "Game/Missions/Cargo/Pace.h"
#include "Game/Missions/MissionProgressInterface.h"
#include "Game/Town/Grounds/Dice.h"

#include <string>
#include <string_view>
#include <vector>

class DemolitionBuilding;
class TransportingVehicleController;

// A building site. Trucks that stand in its trigger unload building materials, and the building grows with them. That
// it is completed is stored under the object's name, which must be unique. The object switches itself off at the end,
// so what is to stay must not stand below it.
class ConstructionBuildingController final : public Component, public MissionProgressInterface {
public:
    static inline Ref<ConstructionBuildingController> CurrentConstruction; // Enabled or fed last.

    // Some site was fed within the last second.
    static bool BuildingInProgress();
    static void SetBuildingInProgress(bool value);

    void EnableConstruction();
    // What completion has destroyed does not come back.
    void Reset();
    // For a fresh copy: an earlier site of this name may have left its completion in the store.
    void BeginUnderName(std::string name);
    // The old buildings are gone, with their rubble.
    bool IsReadyForConstruction() const;
    void CompleteBuilding();
    bool IsBuildingCompleted() const;
    void SetBuildingCompleted(bool value);
    void DestroyUnusedAssets();

    float GetMissionProgress(std::string_view missionType) override;
    // The nearest place inside the lit frame. Its middle is built over.
    std::optional<Vector3> NextWorkFrom(Vector3 place) const override;
    void ShowHighlights();
    void HideHighlights();

    void OnWake() override { Begin(); }
    void OnTriggerStay(Collider& other) override;

    SceneEvent<> OnBuildingCompletedEvent;
    SceneEvent<> OnBuildingAnimationsFinishedEvent; // When the camera has gone round.
    float materialNeededSize = 100;                 // Cargo units.
    LayerMask triggerLayerMask;
    std::vector<Ref<DemolitionBuilding>> preDemolitionBuildings;
    std::vector<Ref<SceneObject>> finalBuildings;
    std::vector<Ref<SceneObject>> buildStepsParents; // Each is a step, and so is everything below it.
    std::vector<Ref<SkinnedMeshRenderer>> skinnedMeshRenderersBuildingSteps; // Grow by their first blend shape.
    Ref<SceneObject> missionCompletedEffectsContainer;
    Ref<SceneObject> constructionHighlights;
    Ref<SceneObject> brick; // A template, of which trucks throw copies where the building grows next.
    Vector3 cameraOffset;   // Of the closing shot; zero keeps the camera's own.
    bool showAnimationOnCompleted = true;
    bool dontDestroySkinnedMeshRenderersAfterCompleted = false;

    bool isCompleted = false;
    float materialDeliveredSize = 0; // Not stored.

private:
    void ClearPlot() const;
    void Begin();
    float DeliveredShare() const;
    void Unload(TransportingVehicleController& truck);
    void ThrowBricks(const TransportingVehicleController& truck, float unloaded);
    Routine RevealSteps();
    Routine MorphMeshes();
    void ShowMeshes(float share);
    void FinishWork();
    Routine Celebrate();
    void ShowFinalStage();

    std::vector<Ref<SceneObject>> buildSteps;
    Ref<TransportingVehicleController> currentTransportTruck; // Seen last in the trigger.
    float unloadedByTruck = 0;                                // Since one was emptied.
    Dice dice{1};                                             // For the bricks.
    Pace unloading;
    double lastAudioTime = 0; // Real time before which the sounds do not begin again.
};
