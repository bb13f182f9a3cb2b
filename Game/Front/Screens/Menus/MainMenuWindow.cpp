/*
 * Runs the hints of the hub and its start button. Each time the window has shown, a routine waits
 * for the world and for other prompts to go, and then decides which markers to light; OnUpdate
 * keeps the mission marker and the lock on the start button in line with the current state. The
 * first-mission hint blocks the start button while it shows, and a stored flag, set when it is
 * hidden, keeps it from coming back.
 */
#include "Game/Front/Screens/Menus/MainMenuWindow.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Kit/UIButton.h"
#include "Game/Front/Screens/Menus/RateMeWindow.h"
#include "Game/Front/Screens/Missions/MissionsWindow.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Upgrades/UIUpgradeButtonsController.h"
#include "Game/Front/Screens/Wheel/SpinTheWheelWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Vehicles/Pads/HoldProgress.h"
#include "UI/Effects/Effect.h"

namespace {

constexpr int PointedMission = 2;
constexpr int WheelFromMission = 4;
constexpr int WheelFromDiamonds = 5;

const StoredFlag FirstMissionHintHasServed{"StartFirstMissionTutorialShowed"};

// Not while the world is still loading, nor in one without missions.
bool IsMissionWaiting()
{
    return MissionController::Ins && !MissionController::Ins->IsMissionInitialized();
}

bool IsRateMeGone()
{
    const auto* rateMe = FindWindow<RateMeWindow>();
    // A title without that window counts as gone, or PointAtWhatIsNew would wait for ever.
    return !rateMe || !rateMe->IsVisible();
}

} // namespace

bool MainMenuWindow::StartFirstMissionTutorialShowed()
{
    return FirstMissionHintHasServed.Get();
}

void MainMenuWindow::OnWillShow()
{
    HoldProgress::Current().GetInVehicleProgressValue = 0;
    // A first try. Without a MissionController it does nothing, and PointAtWhatIsNew tries again
    // once there is one.
    ShowFirstMissionTutorial();
    WindowWithUpgrades::OnWillShow();
}

void MainMenuWindow::OnShown()
{
    UpgradeButtonsState(true);
    StartRoutine(PointAtWhatIsNew());
    WindowWithUpgrades::OnShown();
}

void MainMenuWindow::OnWillHide()
{
    UpgradeButtonsState(false);
    HideNextMissionTutorial();
    WindowWithUpgrades::OnWillHide();
    // If it is still due, the routine of the next show lights it again.
    SetActive(spinTheWheelButtonAttentionIndicator, false);
}

void MainMenuWindow::OnUpdate()
{
    SetActive(missionButtonAttentionIndicator, IsMissionWaiting());
    if (startButton)
        startButton->isInteractable = !startFirstMissionTutorialShowing;
}

Routine MainMenuWindow::PointAtWhatIsNew()
{
    co_await Seconds(0.2);
    // At the start it is shown before there is a world.
    co_await Until([] { return static_cast<bool>(MissionController::Ins); });
    ShowFirstMissionTutorial();
    // Asks for the controller a second time, because the lines below use it unchecked and this
    // wait can last long after the one above.
    co_await Until(
        [] { return IsRateMeGone() && UIUpgradeButtonsController::IsTutorialCompleted() && MissionController::Ins; });
    const int mission = MissionController::Ins->CurrentMission();
    if (mission == PointedMission && IsMissionWaiting())
        PointThroughMissionList();
    // All three must hold: mission 4 with 5 red diamonds lights it, mission 4 with 4 diamonds or
    // mission 3 with 50 does not. The call also switches it off when one of them fails.
    SetActive(spinTheWheelButtonAttentionIndicator,
        mission >= WheelFromMission && Wallet::RedDiamondsAmount() >= WheelFromDiamonds
            && !SpinTheWheelWindow::IsSpinWheelWindowShowed());
}

void MainMenuWindow::StartGameplayButton()
{
    // The look of the button follows only in OnUpdate, so the press itself is checked too.
    if (startFirstMissionTutorialShowing)
        return;
    GameManager::IsGameEnded() = false;
    // A waiting mission leads to the list first. Once the normal missions are completed, the press
    // goes straight into the game.
    if (IsMissionWaiting() && !MissionController::Ins->AllNormalMissionsCompleted())
        ShowWindow<MissionsWindow>();
    else
        ShowWindow<GameplayWindow>();
}

void MainMenuWindow::ShowFirstMissionTutorial()
{
    if (GameManager::DisableTutorials() || StartFirstMissionTutorialShowed() || !MissionController::Ins)
        return;
    // A mission that has begun shows that the player needs no hint. Hiding it also stores the
    // flag, so later calls return at the check above, even if the hint never showed.
    if (!IsMissionWaiting())
        return HideFirstMissionTutorial();
    SetAllActive(startFirstMissionTutorials, true);
    startFirstMissionTutorialShowing = true;
}

void MainMenuWindow::HideFirstMissionTutorial()
{
    SetAllActive(startFirstMissionTutorials, false);
    startFirstMissionTutorialShowing = false;
    FirstMissionHintHasServed.Set(true);
}

void MainMenuWindow::ShowNextMissionTutorial()
{
    if (!GameManager::DisableTutorials())
        SetAllActive(startNextMissionTutorials, true);
}

void MainMenuWindow::HideNextMissionTutorial()
{
    // Not tied to DisableTutorials as showing is, so markers already lit can still be put out.
    SetAllActive(startNextMissionTutorials, false);
}

void MainMenuWindow::PointThroughMissionList()
{
    ShowNextMissionTutorial();
    if (auto* list = FindWindow<MissionsWindow>())
        list->ShowStartNextMissionTutorial();
}

void DescribeMainMenuWindow(Engine::Types& types)
{
    types.Add<MainMenuWindow>("MainMenuWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("OnUpgradeButtonShowed", &MainMenuWindow::OnUpgradeButtonShowed)
        .Field("OnUpgradeButtonHidden", &MainMenuWindow::OnUpgradeButtonHidden)
        .Field("upgradeButtonsAnimation", &MainMenuWindow::upgradeButtonsAnimation)
        .Field("showUpgradeButtonsAfterAttempts", &MainMenuWindow::showUpgradeButtonsAfterAttempts)
        .Field("startButton", &MainMenuWindow::startButton)
        .Field("missionButtonAttentionIndicator", &MainMenuWindow::missionButtonAttentionIndicator)
        .Field("spinTheWheelButtonAttentionIndicator", &MainMenuWindow::spinTheWheelButtonAttentionIndicator)
        .Field("startFirstMissionTutorials", &MainMenuWindow::startFirstMissionTutorials)
        .Field("startNextMissionTutorials", &MainMenuWindow::startNextMissionTutorials)
        .Operation("StartGameplayButton", &MainMenuWindow::StartGameplayButton)
        .Operation("HideFirstMissionTutorial", &MainMenuWindow::HideFirstMissionTutorial)
        .Operation("HideNextMissionTutorial", &MainMenuWindow::HideNextMissionTutorial)
        .Operation("UpgradeButtonsState", &MainMenuWindow::UpgradeButtonsState);
}
