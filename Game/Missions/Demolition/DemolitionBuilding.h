#pragma once

#include "Game/Base/Names.h"
#include "Game/Missions/MissionProgressInterface.h"

#include <string>
#include <string_view>
#include <vector>

class DemolitionBuildingChunk;
class DemolitionBuildingPart;

// Something to knock down, made of chunks of parts, whose rubble trucks then haul away. What has lost its way down to
// the foundations falls. How far the player has come is stored under the object's name, which must be unique.
class DemolitionBuilding final : public Component, public MissionProgressInterface {
public:
    // The stored steps.
    static constexpr std::string_view Initial = "initial";
    static constexpr std::string_view Demolished = "demolished";
    static constexpr std::string_view Cleared = "all_rubble_taken";

    static inline Ref<DemolitionBuilding> CurrentDemolitionBuilding; // Enabled last.

    // From now on hits count.
    void EnableDemolition();
    // Begins anew. A mass of 0 or less keeps the present one.
    void SetDurability(float durability, float mass);
    // Builds the structure from the parts that stand, and forgets the stored step.
    void InitializeBuildingEditor();
    void FindFloatingParts();

    // The units that a truck gets: at most a fifth of all, and 0 while the building stands.
    float GetRubble(float requestedCargoSize);
    // So many units have gone through the shredder.
    void DestroyingRubble(float rubbleSize);
    bool CanGetRubble() const { return isDemolished; }
    bool AllRubbleTaken() const { return RubbleAtSite() <= 0; }
    bool IsDemolishedAndRubblesTaken() const { return isDemolished && demolitionParts.empty(); }

    // It falls and leaves its rubble.
    void DestroyAll();
    // It falls and leaves nothing.
    void AllRubbleDestroyedState();
    void DestroyAllRubble();
    void ClearAllRubble();

    float GetMissionProgress(std::string_view missionType) override;
    std::optional<Vector3> NextWorkFrom(Vector3 place) const override;
    void ShowHighlights();
    void HideHighlights();

    std::string DemolitionCurrentStep() const;
    void SetDemolitionCurrentStep(std::string_view step);
    void ResetPrefs();
    void Log();

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroyed() override { DestroyPartsDownTo(0); }

    SceneEvent<> OnBuildingDemolishedEvent; // Also when it wakes as fallen.
    SceneEvent<> OnAllRubbleTakenEvent;
    SceneEvent<> OnAllRubbleDestroyedEvent;
    bool IsDemolitionEnabled = false;
    std::vector<Ref<DemolitionBuildingChunk>> demolitionChunks; // Empty: all below the object.
    float foundationsPosY = 1;                                  // Parts below this local height carry the others.
    int bays = 1; // Slices that stand and fall by themselves, each with the last third of its foundations.
    std::vector<Ref<SceneObject>> demolishedParticles; // The more has fallen, the more of them show.
    float totalBuildingDurability = 10;                // Split evenly; keep at least 1 for each chunk.
    float totalRubbleSize = 10;                        // Cargo units.
    float massOfPart = 10;
    Ref<SceneObject> demolitionHighlights;
    Ref<SceneObject> takeRubbleHighlights;
    bool forceDestroyed = false;        // It begins as fallen, whatever is stored.
    bool onlyDemolish = false;          // It leaves no rubble.
    int numberActivedRigidBodies2 = 30; // Freed parts that each chunk keeps. With 0 it vanishes when it falls.
    Ref<SceneObject> wayBehind;         // Switched on once it has fallen.
    int disableGOUntilMission = -1;     // It is there only while the current mission is above this.

    bool isHitting = false;
    bool isDemolished = false;
    float NormalizedDurability = 0; // Share of the parts that stood at the last check.
    float LeftRubbleSize = 0;       // Not yet shredded, with what is on trucks.
    float temporaryTakenRubble = 0; // On trucks.
    std::vector<Ref<DemolitionBuildingPart>> demolitionParts;
    std::vector<Ref<DemolitionBuildingPart>> foundations;
    std::vector<Ref<DemolitionBuildingPart>> floatingParts; // Of the last search.

private:
    void CollectParts();
    void LinkParts();
    void MovePartsToDemolitionLayer();
    void ShowForCurrentMission();
    void CheckIsDemolished();
    float CalculateNormalizedDurability() const;
    void ActivateParticles();
    void MarkDemolished();
    void Collapse();
    void EndWithoutRubble();
    Routine ClearItself();
    float RubbleAtSite() const { return LeftRubbleSize - temporaryTakenRubble; }
    void UpdateRubbleParts();
    void DestroyPartsDownTo(std::size_t count);

    int demolitionPartsTotalAmount = 0;
    bool arePartsLinked = false;
    std::vector<std::vector<Ref<DemolitionBuildingPart>>> feet; // The foundations of each bay. Without bays none.
    float interval = 1;                                         // Seconds to the next check.
};
