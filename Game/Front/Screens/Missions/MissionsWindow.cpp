/*
 * Lists the available missions and starts the one that is taken. UpdateView builds the whole list
 * anew from MissionController, both when the window opens and after a mission is activated.
 * ActivateMission clears away the pointers and the phone, starts the mission and sends the player
 * back to the game after a second. A stored flag keeps the first pointer from coming back.
 */
#include "Game/Front/Screens/Missions/MissionsWindow.h"
#include "Game/Front/Screens/Menus/MainMenuWindow.h"

#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Canvas/Controls/ScrollArea.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/GameplayInterstitials.h"
#include "Game/Front/Screens/Missions/PhoneHUD.h"
#include "Game/Front/Screens/Missions/UIMission.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "UI/Effects/Effect.h"

namespace {

// Reading and writing both go through this one key. Under another key, players who are past the
// pointer would meet it again.
StoredFlag TutorialFlag()
{
    return {"ShowedFirstMissionTutorialStep2"};
}

// A free function, so the delayed call holds no window that might be gone by then.
void ReturnToGame()
{
    // Somebody quick has closed the list, and may have opened something else.
    if (!IsWindowHidden<MissionsWindow>() || !IsWindowHidden(WindowKeys::MainMenu))
        ShowWindow<GameplayWindow>();
}

} // namespace

bool MissionsWindow::ShowedFirstMissionTutorialStep2()
{
    return TutorialFlag().Get();
}

void MissionsWindow::OnWillShow()
{
    StandardWindow::OnWillShow();
    if (!ShowedFirstMissionTutorialStep2())
        ShowFirstMissionTutorial();
    UpdateView();
    // Only the first can be taken. Scrolled out of sight, it would not answer Enter either.
    if (auto* list = Object().GetComponentInChildren<Engine::ScrollArea>(true))
        list->SetPosition({0, 1});
}

void MissionsWindow::UpdateView()
{
    for (const Ref<UIMission>& entry : missions) {
        // Switched off before it is destroyed, so that the old entry is out of sight even if its
        // removal takes a while.
        entry->Object().SetActive(false);
        Destroy(&entry->Object());
    }
    // Emptied before the early return: without a controller the list is empty and holds no
    // destroyed entries.
    missions.clear();
    if (!MissionController::Ins)
        return;

    for (const MissionDetails* details : MissionController::Ins->GetAvailableMissions()) {
        // The size before adding serves as the index. Three missions get 0, 1 and 2; only index 0
        // uses the first template, passes false as the last argument and plays its effect.
        const int index = static_cast<int>(missions.size());
        const bool isFirst = index == 0;
        SceneObject& entry =
            Clone(isFirst ? *firstMissionTemplate : *missionTemplate, {.parent = uIMissionParent.Get()});
        entry.SetActive(true);
        missions.emplace_back(entry.GetComponent<UIMission>())->SetMissionDetails(*details, index, !isFirst);
        if (auto* attention = entry.GetComponent<Halvern::Effects::Effect>(); attention && isFirst)
            attention->Play();
    }
}

void MissionsWindow::ActivateMission(int missionID)
{
    // The list may still be open when the live one is won, and the page tells of the live one.
    if (MissionOutcome::Current().IsPending())
        return;
    // Also stores the flag, whether or not the pointer was showing.
    HideFirstMissionTutorial();
    HideStartNextMissionTutorial();
    if (auto* menu = FindWindow<MainMenuWindow>())
        menu->HideFirstMissionTutorial();
    HideWindow<PhoneHUD>();
    MissionController::Ins->ActivateMission(missionID);
    // Must follow the activation, since the list is read from the controller again.
    UpdateView();
    PlaySound("mission_taken");
    // Real time, so a halted game clock does not hold the return back.
    Core::StagehandHost()->InvokeAfterRealtime(&ReturnToGame, 1);
    GameplayInterstitials::ResetInterval();
}

void MissionsWindow::ShowFirstMissionTutorial() const
{
    // With tutorials disabled neither the pointer nor the flag changes. A mission that is already
    // live counts as the lesson learnt: the pointer goes and the flag is stored.
    if (!GameManager::DisableTutorials())
        MissionController::IsMissionLive() ? HideFirstMissionTutorial() : SetActive(tutorialOpenFirstMission, true);
}

void MissionsWindow::HideFirstMissionTutorial() const
{
    SetActive(tutorialOpenFirstMission, false);
    TutorialFlag().Set(true);
}

void MissionsWindow::ShowStartNextMissionTutorial() const
{
    // No flag is kept for this one. Each call sets it by whether a mission is live, so it can hide
    // the pointer as well as show it.
    if (!GameManager::DisableTutorials())
        SetActive(tutorialStartNextMission, !MissionController::IsMissionLive());
}

void MissionsWindow::HideStartNextMissionTutorial() const
{
    SetActive(tutorialStartNextMission, false);
}

void DescribeMissionsWindow(Engine::Types& types)
{
    types.Add<MissionsWindow>("MissionsWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("firstMissionTemplate", &MissionsWindow::firstMissionTemplate)
        .Field("missionTemplate", &MissionsWindow::missionTemplate)
        .Field("uIMissionParent", &MissionsWindow::uIMissionParent)
        .Field("tutorialOpenFirstMission", &MissionsWindow::tutorialOpenFirstMission)
        .Field("tutorialStartNextMission", &MissionsWindow::tutorialStartNextMission)
        .Operation("RefreshWindow", &MissionsWindow::RefreshWindow);
}
