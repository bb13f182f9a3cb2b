// What the mission controller does with windows: from the start of a world, a win or a loss to the next mission.
#include "Game/Missions/MissionController.h"

#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Kit/EmptyWindow.h"
#include "Game/Front/Screens/Menus/RateMeWindow.h"
#include "Game/Front/Screens/Missions/MissionWindow.h"
#include "Game/Front/Screens/Missions/MissionsWindow.h"
#include "Game/Front/Screens/Missions/PhoneHUD.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Tutorials/DuskmereManager.h"
#include "Game/Front/Tutorials/TutorialManager.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Town/Shell/World/GameManager.h"

#include <algorithm>
#include <utility>

namespace {

// The main menu, or in a title without one the upgrade buttons.
bool IsHubAway()
{
    // The menu window decides if there is one, otherwise the upgrade buttons do. With neither
    // window the hub counts as away, so that the sequences waiting for this do not hang.
    if (const Halvern::UI::IWindow* menu = FindWindow(WindowKeys::MainMenu))
        return menu->IsHidden();
    const auto* gameplay = FindWindow<GameplayWindow>();
    return !gameplay || !gameplay->upgradeButtonState;
}

void OfferHub()
{
    if (FindWindow(WindowKeys::MainMenu))
        ShowWindow(WindowKeys::MainMenu);
    else if (auto* gameplay = FindWindow<GameplayWindow>())
        gameplay->ShowMainMenuUI();
}

bool AreResultsAway()
{
    return IsWindowHidden<MissionWindow>() && IsWindowHidden<ResultsWindow>();
}

bool AreStoresAndMenusAway()
{
    using namespace WindowKeys;
    const auto keys = {GunStore, CarStore, WindowKeys::Achievements, WindowKeys::Settings, Language, Store};
    return std::ranges::all_of(keys, [](const char* key) { return IsWindowHidden(key); });
}

// True when it is going to show.
bool ScheduleRateMeWindow(float delay)
{
    auto* window = FindWindow<RateMeWindow>();
    if (!window || !window->CanShowRateMeWindow())
        return false;
    // Whether the window may show is checked now and not again when the delay has passed.
    Core::StagehandHost()->InvokeAfterRealtime(&ShowWindow<RateMeWindow>, delay);
    return true;
}

// The step that points at the phone cannot wait for itself.
bool AreTutorialsAway()
{
    return !DuskmereManager::IsTutorialActive()
        && (!TutorialManager::IsTutorialActive() || TutorialManager::CurrentStep() == TutorialStep::TakeFirstMission);
}

} // namespace

void MissionController::OnStart()
{
    StartRoutine(Resume());
}

Routine MissionController::Resume()
{
    co_await EndOfFrame();
    co_await EndOfFrame();
    OnStartTryLoadMissionSave();
    // A live mission is taken up at once. The offer is kept in sequence instead, so that
    // BeginSequence can stop it while it still waits.
    if (IsMissionInitialized())
        ActiveCurrentMissionAssets();
    else
        sequence = StartRoutine(OfferFirstMission());
}

Routine MissionController::OfferFirstMission()
{
    co_await Seconds(3);
    co_await Until([] { return GameManager::HasPlayBegun() && IsHubAway(); });
    co_await Until(&AreTutorialsAway);
    co_await Seconds(1);
    RingUnlessBusy();
}

void MissionController::RingUnlessBusy() const
{
    // Asked after the waits of the callers, during which the player may have begun a mission
    // himself.
    if (!IsMissionInitialized() && GetCurrentMissionDetails())
        ShowWindow<PhoneHUD>();
}

void MissionController::BeginSequence(Routine routine)
{
    // The earlier sequence is stopped first, or two of them could wait side by side and each ring
    // the phone.
    sequence.Stop();
    sequence = StartRoutine(std::move(routine));
}

void MissionController::MissionFail()
{
    BeginSequence(TryAgain());
}

Routine MissionController::TryAgain()
{
    co_await Seconds(0.1);
    ShowWindow<EmptyWindow>();
    co_await Seconds(0.5);
    co_await Until(&AreResultsAway);
    co_await Seconds(1);
    GameManager::Ins->ReloadLevel();
    co_await Until(&AreResultsAway);
    GameManager::ShowHub();
    OfferHub();
    // RingUnlessBusy would stay silent here, because a loss leaves the mission live.
    if (GetCurrentMissionDetails())
        ShowWindow<PhoneHUD>();
}

void MissionController::ShowHideMission()
{
    HideWindow<PhoneHUD>();
    // Begun anew, a live mission would lose its steps and send its enemies a second time.
    if (!IsMissionInitialized())
        ActiveCurrentMissionAssets();
    // Comes after the activation, so that a generic mission is described from its running copy.
    // Each window is toggled by its own state.
    if (auto* description = FindWindow<MissionWindow>())
        description->IsHidden() ? description->ShowCurrentMission(GetCurrentMissionDetails()) : description->Hide();
    if (auto* list = FindWindow<MissionsWindow>())
        list->IsHidden() ? list->Show() : list->Hide();
}

void MissionController::ShowMission(const MissionDetails& details)
{
    // Not begun through BeginSequence: OfferNextMission calls this from within the running
    // sequence, which would then stop itself.
    StartRoutine(Describe(details));
}

// Takes the details by value, as the routine goes on after the caller's own details may be gone.
Routine MissionController::Describe(MissionDetails details)
{
    IndicatorHintArrow::hideIndicator() = false;
    if (!FindWindow<MissionWindow>())
        co_return;
    HideWindow<MissionWindow>();
    co_await Seconds(1);
    if (!IsMissionInitialized())
        ActiveCurrentMissionAssets();
    if (auto* window = FindWindow<MissionWindow>())
        window->ShowCurrentMission(&details);
}

void MissionController::StartNextMission(float dalay)
{
    BeginSequence(OfferNextMission(dalay));
}

Routine MissionController::OfferNextMission(float dalay)
{
    const MissionDetails* next = GetCurrentMissionDetails();
    const bool hasNext = next != nullptr;
    // Copied before the first wait, since an activation in the meantime can destroy the clone to
    // which the pointer leads.
    const MissionDetails details = hasNext ? *next : MissionDetails();
    // The exchange clears the mark even if the window may not show, so one completed mission leads
    // to one attempt at most.
    const bool hasPopup =
        std::exchange(afterCompletedMission, false) && ScheduleRateMeWindow(details.skipPhone ? 0.5f : 1.5f);
    OfferHub();

    constexpr float usualPause = 1.5f;
    if (hasNext)
        co_await Seconds(details.skipPhone ? 1 : usualPause);
    co_await Until(&IsWindowHidden<RateMeWindow>);
    // Takes off the pause already spent: a phoneDelay of 5 leaves 3.5 seconds, while the default
    // of -1 would give -2.5 and is raised to 0.5.
    co_await Seconds(std::max(details.phoneDelay - usualPause, 0.5f));
    co_await Until(&AreStoresAndMenusAway);
    if (!details.skipPhone && !hasPopup)
        co_await Seconds(dalay);
    // OfferHub has brought up the hub above, so the call or the description waits until the player
    // has left it.
    co_await Until(&IsHubAway);
    if (!details.skipPhone)
        RingUnlessBusy();
    else if (!IsMissionInitialized())
        ShowMission(details);
}
