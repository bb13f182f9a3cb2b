/*
 * Guides a new player with hints that depend on the window shown and the current mission. Waking
 * shows the skid steer step; GameplayWindow starts a routine that may offer the Caterpillar or
 * point to the next mission, and MainMenuWindow one that points through its mission list. These
 * two share one handle, so one replaces the other, while the wait for a purchase runs apart from
 * them. A stored flag for each step makes ShowTutorial and HideTutorial pass over it once it is
 * completed.
 */
#include "Game/Front/Tutorials/DemolitionConstructionManager.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Kit/EmptyWindow.h"
#include "Game/Front/Screens/Menus/MainMenuWindow.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Upgrades/UIUpgradeButtonsController.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"

namespace {

constexpr const char* Caterpillar = "Bulldozer Caterpillar";
constexpr const char* CaterpillarPrompt =
    "Here’s the money for a new tracked bulldozer. Go ahead and buy it — you deserve it!";
constexpr int CaterpillarMission = 3;
constexpr int CaterpillarGift = 300;
// Seconds.
constexpr float Patience = 20;
constexpr float LookEvery = 0.5f;
constexpr float FirstLookAround = 3;

const StoredFlag MoneyForBulldozerGiven{"Demolition_MoneyForBulldozerGiven"};

bool IsKnown(const std::string& type)
{
    return type == DemolitionConstructionManager::GetInSkidSteer
        || type == DemolitionConstructionManager::GetInCaterpillarBulldozer;
}

StoredFlag Completion(const std::string& type)
{
    return {"Demolition_" + type + "_TutorialCompleted"};
}

int CurrentMission()
{
    // Without a controller the mission is 0, which neither offers the Caterpillar nor starts the
    // hint in the menu.
    return MissionController::Ins ? MissionController::Ins->CurrentMission() : 0;
}

bool CanAffordCaterpillar()
{
    // A vehicle that the catalogue lacks counts as too expensive, which ends the wait for its
    // purchase.
    const VehicleParameter* record = VehicleCatalogue::GetVehicleParameters(Caterpillar);
    return record && Wallet::MoneyAmount() >= record->RemainingPrice();
}

} // namespace

bool DemolitionConstructionManager::IsTutorialStepCompleted(const std::string& type)
{
    // An unknown name counts as completed, so ShowTutorial and HideTutorial ignore it.
    return !IsKnown(type) || Completion(type).Get();
}

void DemolitionConstructionManager::TutorialStepCompleted(const std::string& type)
{
    if (IsKnown(type))
        Completion(type).Set(true);
    // Only the Caterpillar step puts up a prompt by itself, so only its completion takes one down.
    if (auto* window = FindWindow<GameplayWindow>(); window && type == GetInCaterpillarBulldozer)
        window->HideTutorialGirlPrompt();
}

void DemolitionConstructionManager::ShowTutorialPrompt(const std::string& message)
{
    if (auto* window = FindWindow<GameplayWindow>())
        window->ShowTutorialGirlPrompt(message);
}

void DemolitionConstructionManager::OnWake()
{
    Ins = this;
    ShowTutorial(GetInSkidSteer);
    // A purchase ends the step at once, without waiting for the next look of WaitForPurchase.
    Listen(VehicleCatalogue::OnVehicleBoughtEvent(), [this](const std::string& name) {
        if (name == Caterpillar)
            EndCaterpillarTutorial();
    });
}

void DemolitionConstructionManager::ShowTutorial(const std::string& type)
{
    if (GameManager::DisableTutorials() || IsTutorialStepCompleted(type))
        return;
    // Unknown names have left above, so the other branch is about the Caterpillar. It is offered
    // in one project type and during mission 3 only.
    if (type == GetInSkidSteer)
        SetActive(getInSkidSteerTutorial, true);
    else if (MultiProjectTypeConfig::ItsProjectType({MultiProjectTypeEnum::Glenmorvy})
        && CurrentMission() == CaterpillarMission)
        OfferCaterpillar();
}

void DemolitionConstructionManager::HideTutorial(const std::string& type)
{
    if (IsTutorialStepCompleted(type))
        return;
    if (type == GetInCaterpillarBulldozer)
        return SetAllActive(getInCaterpillarBulldozerTutorial, false);
    SetActive(getInSkidSteerTutorial, false);
    // Putting away the skid steer step also leads on to the main menu. It does not complete the
    // step; TutorialStepCompleted does that.
    StartRoutine(GoOnToMainMenu());
}

Routine DemolitionConstructionManager::GoOnToMainMenu()
{
    if (auto* window = FindWindow<GameplayWindow>(); window && !window->IsHidden()) {
        window->HideTutorialGirlPrompt();
        window->HideWithoutTransition();
    }
    // EmptyWindow fills the three seconds between the game's window and the menu.
    ShowWindow<EmptyWindow>();
    co_await Seconds(FirstLookAround);
    ShowWindow<MainMenuWindow>();
}

void DemolitionConstructionManager::OfferCaterpillar()
{
    SetAllActive(getInCaterpillarBulldozerTutorial, true);
    ShowTutorialPrompt(CaterpillarPrompt);
    if (!MoneyForBulldozerGiven.Get()) {
        // The offer can come again with a later showing of GameplayWindow, but the flag lets the
        // gift of 300 be paid once.
        MoneyForBulldozerGiven.Set(true);
        PlaySound("money");
        Wallet::AddMoney(CaterpillarGift);
    }
    // A repeated offer keeps the wait that is running, so its time does not begin anew.
    if (!purchase.IsRunning())
        purchase = StartRoutine(WaitForPurchase());
}

Routine DemolitionConstructionManager::WaitForPurchase()
{
    // The timer is tested after each wait: 20.0 at the 40th look still passes, and 20.5 at the
    // 41st ends the step. If the vehicle is bought the loop just ends, since the purchase event
    // closes the step.
    for (float timer = LookEvery; !VehicleCatalogue::IsBought(Caterpillar); timer += LookEvery) {
        co_await Seconds(LookEvery);
        // Leaving the mission or spending the money elsewhere ends the step too, as the prompt
        // would ask for something out of reach.
        if (timer > Patience || CurrentMission() != CaterpillarMission || !CanAffordCaterpillar())
            co_return EndCaterpillarTutorial();
    }
}

void DemolitionConstructionManager::EndCaterpillarTutorial()
{
    // Hiding must come first: once the step is stored as completed, HideTutorial returns early and
    // its objects would stay on the screen.
    HideTutorial(GetInCaterpillarBulldozer);
    TutorialStepCompleted(GetInCaterpillarBulldozer);
}

void DemolitionConstructionManager::OnWindowWillShow(Halvern::UI::IWindow& window)
{
    // With no current mission the menu is treated like a window that has no hints.
    const bool isMenu = dynamic_cast<MainMenuWindow*>(&window) && CurrentMission() > 0;
    if (GameManager::DisableTutorials() || (!isMenu && !dynamic_cast<GameplayWindow*>(&window)))
        return;
    // Stopped first, or a hint still waiting for the previous window could appear over this one.
    windowRoutine.Stop();
    windowRoutine = StartRoutine(isMenu ? PointAtNextMission() : GuideThroughQuarry());
}

void DemolitionConstructionManager::OnWindowWillHide(Halvern::UI::IWindow& window)
{
    // The wait for the purchase goes on, so closing the window does not prolong the offer.
    if (dynamic_cast<MainMenuWindow*>(&window) || dynamic_cast<GameplayWindow*>(&window))
        windowRoutine.Stop();
}

Routine DemolitionConstructionManager::PointAtNextMission()
{
    co_await Seconds(0.1);
    // The tutorial of the upgrade buttons goes first, so that two hints do not compete. The menu
    // is looked up after the waits, as it may have changed meanwhile.
    co_await Until(UIUpgradeButtonsController::IsTutorialCompleted);
    co_await Seconds(0.3);
    if (auto* menu = FindWindow<MainMenuWindow>(); menu && IsWaitingAt(1))
        menu->PointThroughMissionList();
}

Routine DemolitionConstructionManager::GuideThroughQuarry()
{
    co_await Seconds(0.2);
    // Mission, project type and completion are left to ShowTutorial; here only an owner is spared
    // the offer.
    if (!VehicleCatalogue::IsBought(Caterpillar))
        ShowTutorial(GetInCaterpillarBulldozer);
    // During the story the menu leads to the job list.
    const Ref<MissionController>& missions = MissionController::Ins;
    auto* window = FindWindow<GameplayWindow>();
    // The hint comes once the normal missions are done and no mission is set up.
    if (window && missions && missions->AllNormalMissionsCompleted() && !missions->IsMissionInitialized())
        window->ShowNextMissionTutorial();
}

void DescribeDemolitionConstructionManager(Engine::Types& types)
{
    using Manager = DemolitionConstructionManager;
    types.Add<Manager>("DemolitionConstructionManager")
        .Base<WindowWatcher>()
        .Field("getInSkidSteerTutorial", &Manager::getInSkidSteerTutorial)
        .Field("getInCaterpillarBulldozerTutorial", &Manager::getInCaterpillarBulldozerTutorial)
        .Operation("ShowTutorial", &Manager::ShowTutorial)
        .Operation("HideTutorial", &Manager::HideTutorial)
        .Operation("TutorialStepCompleted", &Manager::TutorialStepCompleted)
        .Operation("ShowTutorialPrompt", &Manager::ShowTutorialPrompt);
}
