/*
 * Leads a story mission through its list of parts. ActivateMission switches all parts off and
 * begins the first; each MissionPartCompleted closes one and begins the next, and the last leads
 * to MissionCompleted. That ends the game state, clears the windows and hands over to the
 * MissionTarget below the mission. A mission whose progress is already full when it is activated
 * is completed by a routine instead.
 */
#include "Game/Missions/Story/Mission.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Story/MissionPart.h"
#include "Game/Missions/Story/MissionTarget.h"
#include "Game/Town/Shell/Placement/MakeRoom.h"
#include "Game/Town/Shell/World/GameManager.h"

void Mission::ActivateMission()
{
    if (saveOnActivate && saveNameObject)
        MissionController::Ins->SetMissionSave(saveNameObject->Name());
    SetAllActive(activateGOsWhenMissionActivated, true);
    onActivate.Raise();
    // The scene may have left several parts active. All go off first, so that only the first is on
    // once BeginPart has run.
    for (const Ref<MissionPart>& part : missionParts) {
        if (part)
            part->Object().SetActive(false);
    }
    BeginPart(0);
    MakeRoomForPartsOf(Object());
    GameManager::IsGameEnded() = false;
    // Progress counts as a share, with 1 for done.
    if (missionDetails.missionProgressInterface && missionDetails.GetProgress() >= 1)
        StartRoutine(CompleteIfSiteIsDone());
}

// A site stores that it is done some seconds before the win counts, and the game may have been closed between the two.
Routine Mission::CompleteIfSiteIsDone()
{
    // The win would otherwise come before play has begun.
    co_await Until(&GameManager::HasPlayBegun);
    co_await Seconds(1);
    // Asked again after the wait, since the progress may have changed.
    if (missionDetails.GetProgress() >= 1)
        MissionCompleted();
}

void Mission::MissionDisabled()
{
    SetAllActive(disableGOsWhenMissionDisabled, false);
}

void Mission::BeginPart(std::size_t index)
{
    if (index >= missionParts.size() || !missionParts[index])
        return;
    // The object comes on before Activate, so listeners to the part's event find it active.
    missionParts[index]->Object().SetActive(true);
    missionParts[index]->Activate();
}

void Mission::MissionPartCompleted(int partIndex)
{
    const auto index = static_cast<std::size_t>(partIndex);
    if (partIndex < 0 || index >= missionParts.size() || !Object().IsActiveInTree() || !missionParts[index])
        return;
    missionParts[index]->Object().SetActive(false);
    missionParts[index]->Complete();
    // With three parts, completing index 1 begins index 2, and completing index 2 ends the
    // mission.
    index + 1 == missionParts.size() ? MissionCompleted() : BeginPart(index + 1);
}

void Mission::MissionCompleted()
{
    // Sites that wake as done tell so before any mission is live.
    if (isCompleted || !Object().IsActiveInTree())
        return;
    // The controller's current id has to match, so a mission that is merely active in the scene
    // cannot win.
    if (missionDetails.IsCompleted() || missionDetails.id != MissionController::Ins->CurrentMission())
        return;
    // Set before the windows and events below, any of which might lead back here.
    isCompleted = true;
    GameManager::IsGameEnded() = true;
    PlaySound("task_finished");
    ShowWindow(WindowKeys::Empty);
    if (auto* gameplay = FindWindow(WindowKeys::Gameplay); gameplay && gameplay->IsVisible())
        gameplay->HideWithoutTransition();
    OnMissionCompletedEvent.Raise();
    // Comes after the event, so listeners have run before the target starts the results.
    if (auto* target = Object().GetComponentInChildren<MissionTarget>())
        target->MissionCompleted();
}

void DescribeMission(Engine::Types& types)
{
    types.Add<Mission>("Mission")
        .Base<Component>()
        .Field("onActivate", &Mission::onActivate)
        .Field("OnMissionCompletedEvent", &Mission::OnMissionCompletedEvent)
        .Field("activateGOsWhenMissionActivated", &Mission::activateGOsWhenMissionActivated)
        .Field("disableGOsWhenMissionDisabled", &Mission::disableGOsWhenMissionDisabled)
        .Field("saveOnActivate", &Mission::saveOnActivate)
        .Field("saveNameObject", &Mission::saveNameObject)
        .Field("missionDetails", &Mission::missionDetails)
        .Field("missionParts", &Mission::missionParts)
        .Operation("MissionPartCompleted", &Mission::MissionPartCompleted)
        .Operation("MissionCompleted", &Mission::MissionCompleted);
}
