#pragma once

#include "Game/Base/IMissions.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Missions/MissionDetails.h"

#include <string>
#include <vector>

class Mission;
class MissionGenericBase;

// The player's way through the missions of one world: the story, a bonus mission now and then, and generic missions for
// ever after. Its counters are stored at once; those that are not static carry the world's suffix.
class MissionController final : public Component, public IMissions {
public:
    static inline Ref<MissionController> Ins;

    // After every activation: with the id of a story mission, otherwise with the count of generic missions.
    static Event<int>& OnMissionActivatedEvent();
    // A world has started in which no mission is live.
    static Event<>& OnMissionWantedEvent();
    // This is not the first world. False without a controller.
    static bool IsNextLevel();
    // A mission is live and not won yet. False without a controller.
    static bool IsMissionLive() { return Ins && Ins->IsMissionInitialized(); }
    // None without one.
    static MissionDetails* LiveMission() { return IsMissionLive() ? Ins->GetCurrentMissionDetails() : nullptr; }
    // The live mission is of this one of MissionTypes. False without a controller.
    static bool IsJobLive(std::string_view missionType);

    // Results pages shown, and reloads after the first of them.
    static int PlayerMissionsAttempts() { return MissionOutcome::Attempts(); }
    static void SetPlayerMissionsAttempts(int value) { MissionOutcome::SetAttempts(value); }
    static int MissionsCompletedAmount();
    // Bonus missions won.
    static int BonusMissionCounter();
    static bool IsBonusMissionActive();

    // The id of the story mission whose turn it is; past the last one after the story.
    int CurrentMission() const override;
    void SetCurrentMission(int value);
    // Generic missions played or skipped.
    int CurrentGenericMission() const;
    int CurrentBonusMission() const;
    // A mission is live and not won yet. A loss leaves it so.
    bool IsMissionInitialized() const override;
    void SetMissionInitialized(bool value);
    bool AnyMissionWasActivated() const;
    // The name of the save point or trigger at which the player begins again.
    std::string MissionSave() const;
    void SetMissionSave(const std::string& name);
    // Of the last activation: ISO 8601, UTC.
    std::string MissionStartTime() const;

    bool AllNormalMissionsCompleted() const;
    // The live bonus mission, else the story mission of this id, after the story the generic mission whose turn it is.
    // None when there is no such mission. Not to be kept.
    MissionDetails* GetMissionDetails(int index) const;
    MissionDetails* GetCurrentMissionDetails() const { return GetMissionDetails(CurrentMission()); }
    // In the order of the list that the player sees.
    std::vector<MissionDetails*> GetAvailableMissions() const;
    std::vector<MissionDetails*> GetAllMissionsDetails() const;

    bool IsLaterWorld() const override { return level > 0; }
    const std::string& WorldOfMissions() const override { return missionControllerSuffix; }

    // After the story every id but a bonus mission's means the generic mission whose turn it is.
    void ActivateMission(int id);
    // The one that the counters name.
    void ActiveCurrentMissionAssets();
    // Counts the live mission as won.
    void MissionCompleted();

    // Moves the player to the save point or save trigger of this name, if there is one.
    void LoadMissionSave(const std::string& saveName) const;
    void OnStartTryLoadMissionSave() const;
    static void SetPlayerPosition(const SceneObject* save);

    void OnWake() override;
    void OnStart() override;
    void OnDestroyed() override;

    std::string missionControllerSuffix;
    std::vector<Ref<Mission>> missions; // Ordered by id.
    Ref<SceneObject> missionsPointSavesParent;
    Ref<SceneObject> missionsTriggerSavesParent;
    std::vector<Ref<MissionGenericBase>> genericMissions; // Inactive templates.
    std::vector<Ref<MissionGenericBase>> bonusMissions;   // Only the first is played.
    int level = 0;

    // Running state.
    Ref<MissionGenericBase> currentGenericMission; // The copy that is played; it stays until the next activation.

private:
    std::string Key(const char* name) const { return name + missionControllerSuffix; }
    MissionDetails* FindStoryMission(int id) const;
    void FindPlaceInStory();
    // The counter after passing over one-time missions that are done.
    int NextGenericTurn() const;
    MissionGenericBase& GenericMissionAt(int turn) const;
    void ActivateStoryMission(int id);
    void ActivateCopyOf(MissionGenericBase& original);
    void DestroyCopy();
    void CompleteGenericMission();
    void CompleteStoryOrBonusMission();
    Routine Resume();
};
