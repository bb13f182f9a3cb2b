/*
 * Drives three hints: the first mission, offered after the joystick step; the next mission's
 * button, pointed at while the gameplay window is open; and the turbo, offered in a bonus race
 * together with the money for it. Named steps go through TutorialManager, while the other two
 * hints are groups of objects switched here. Events of vehicles, races and missions show or hide
 * them, and two stored flags keep the turbo hint and its money from being repeated after they have
 * served.
 */
#include "Game/Front/Tutorials/TutorialGangster.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Menus/AdBrakeWindow.h"
#include "Game/Front/Screens/Missions/PhoneHUD.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Upgrades/UIUpgradeButtonsController.h"
#include "Game/Front/Tutorials/TutorialManager.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Races/MissionGenericRacing.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/World/GameManager.h"

#include <sstream>

namespace {

constexpr float FirstMissionDelay = 2; // Seconds.
constexpr float GiftBeyondTurbo = 50;
constexpr float LongestSilence = 6; // Seconds without a job or a call.

const StoredFlag TurboHintHasServed{"TutorialUpgradeVehicleButtonsShowed"};
const StoredFlag IsTurboMoneyGiven{"TutorialMoneyGivenUpgradeVehicle"};

// Nobody calls for the next job: it waits in the list.
bool IsNextMissionSilent()
{
    // A mission that is already set up leaves next null, and so counts as not silent, just as a
    // missing controller does.
    const Ref<MissionController>& missions = MissionController::Ins;
    const MissionDetails* next =
        missions && !missions->IsMissionInitialized() ? missions->GetCurrentMissionDetails() : nullptr;
    return next && next->skipPhone;
}

// No window at all counts as over, so the wait cannot hang where there are no such breaks.
bool IsAdBreakOver()
{
    const auto* adBreak = FindWindow<AdBrakeWindow>();
    return !adBreak || !adBreak->IsVisible();
}

} // namespace

void TutorialGangster::OnWake()
{
    SetAllActive(tutorialUpgradeVehicleButtons, false);
    Listen(PlayerInteraction::PlayerInOutVehicleEvent(), [this](bool playerIN) { OfferTurbo(playerIN); });
    // The button that it speaks of goes too.
    Listen(MissionGenericRacing::OnRaceStartedEvent(), [this] { SetAllActive(tutorialUpgradeVehicleButtons, false); });
    Listen(MissionController::OnMissionActivatedEvent(), [this](int) {
        TutorialManager::HideStep(std::string(TutorialStep::TakeFirstMission));
        HideTutorialNextMissionButton();
    });
}

void TutorialGangster::OnTutorialStepEnd(const TutorialStep& step)
{
    if (step.name == TutorialStep::UseJoystick)
        ShowTutorialStep(std::string(TutorialStep::TakeFirstMission), FirstMissionDelay);
}

void TutorialGangster::ShowTutorialStep(const std::string& stepName, float delay)
{
    StartRoutine(ShowStepAfter(stepName, delay));
}

// The delay comes first, then the step: "2 TakeFirstMission" shows that step after 2 seconds. The
// name is the rest of the line, so it may contain spaces; if either part is missing, nothing is
// shown and an error is logged.
void TutorialGangster::ShowTutorialStepByText(const std::string& values)
{
    std::istringstream stream(values);
    float delay = 0;
    std::string stepName;
    if (stream >> delay && std::getline(stream >> std::ws, stepName))
        ShowTutorialStep(stepName, delay);
    else
        Log::Error(Object().Path() + " needs a delay and a step, not \"" + values + "\".");
}

Routine TutorialGangster::ShowStepAfter(std::string stepName, float delay)
{
    co_await Seconds(delay);
    // Asked after the delay, since he may have taken a mission meanwhile. Only the first-mission
    // step depends on it; others are shown in any case.
    const bool hasTakenOne = MissionController::Ins && MissionController::Ins->AnyMissionWasActivated();
    if (stepName != TutorialStep::TakeFirstMission || !hasTakenOne)
        TutorialManager::ShowStep(stepName);
}

void TutorialGangster::OnWindowWillShow(Halvern::UI::IWindow& window)
{
    if (dynamic_cast<PhoneHUD*>(&window))
        HideTutorialNextMissionButton();
    if (GameManager::DisableTutorials() || !dynamic_cast<GameplayWindow*>(&window))
        return;
    // An earlier wait is stopped first, so that two do not run side by side when the window shows
    // again.
    pointing.Stop();
    pointing = StartRoutine(PointAtNextMission());
}

void TutorialGangster::OnWindowWillHide(Halvern::UI::IWindow& window)
{
    if (!dynamic_cast<GameplayWindow*>(&window))
        return;
    HideTutorialNextMissionButton();
    pointing.Stop();
}

Routine TutorialGangster::PointAtNextMission()
{
    co_await Seconds(0.5);
    co_await Until(UIUpgradeButtonsController::IsTutorialCompleted);
    co_await Seconds(0.5);
    co_await Until(IsAdBreakOver);
    // At mission 1 the hint comes without this wait. Otherwise the next job must be silent both
    // before and after 6 seconds; if he has started one meanwhile, the loop begins again.
    while (!IsWaitingAt(1)) {
        co_await Until(IsNextMissionSilent);
        co_await Seconds(LongestSilence);
        if (IsNextMissionSilent())
            break;
    }
    SetAllActive(tutorialNextMissionButton, IsWindowHidden<PhoneHUD>());
}

void TutorialGangster::HideTutorialNextMissionButton()
{
    SetAllActive(tutorialNextMissionButton, false);
}

// Called on getting in and on getting out, so leaving the vehicle hides the hint. The hint returns
// in each bonus race until it has served, but the money comes once: at a turbo cost of 200 he gets
// 250. Without an UpgradeController nothing is paid and the flag stays clear, so a later race can
// still pay.
void TutorialGangster::OfferTurbo(bool playerIN)
{
    const bool sitsInRace = playerIN && MissionController::IsBonusMissionActive();
    SetAllActive(tutorialUpgradeVehicleButtons, sitsInRace && !TurboHintHasServed.Get());
    if (!sitsInRace || IsTurboMoneyGiven.Get() || !UpgradeController::Instance)
        return;
    Wallet::AddMoney(Amounts::Whole(UpgradeController::Instance->GetCost("turbo") + GiftBeyondTurbo));
    IsTurboMoneyGiven.Set(true);
}

// Stores that the hint has served, unlike the start of a race, which only hides it until he next
// gets in.
void TutorialGangster::HideTutorialUpgradeVehicleButtons()
{
    SetAllActive(tutorialUpgradeVehicleButtons, false);
    TurboHintHasServed.Set(true);
}

void DescribeTutorialGangster(Engine::Types& types)
{
    types.Add<TutorialGangster>("TutorialGangster")
        .Base<WindowWatcher>()
        .Field("tutorialUpgradeVehicleButtons", &TutorialGangster::tutorialUpgradeVehicleButtons)
        .Field("tutorialNextMissionButton", &TutorialGangster::tutorialNextMissionButton)
        .Operation("ShowTutorialStep", &TutorialGangster::ShowTutorialStepByText)
        .Operation("HideTutorialNextMissionButton", &TutorialGangster::HideTutorialNextMissionButton)
        .Operation("HideTutorialUpgradeVehicleButtons", &TutorialGangster::HideTutorialUpgradeVehicleButtons);
}
