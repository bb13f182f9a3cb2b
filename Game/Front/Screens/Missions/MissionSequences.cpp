/*
 * Leads the player on to a mission: to the first one, again after a loss, and to the next after a
 * win. Each way is a routine of waits started through BeginSequence, which stops the one before,
 * so that two never compete for the phone. They lead to Ring, which shows the phone while a call
 * is wanted and the town is in front. ShowHideMission puts the phone away and begins the mission,
 * and a live mission no longer counts as waiting.
 */
#include "Game/Front/Screens/Missions/MissionSequences.h"

#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Types/Types.h"
#include "Game/Base/MissionOutcome.h"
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
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/World/GameManager.h"

#include <algorithm>
#include <utility>

namespace {

// The main menu, or in a title without one the upgrade buttons.
bool IsHubAway()
{
    if (const Halvern::UI::IWindow* menu = FindWindow(WindowKeys::MainMenu))
        return menu->IsHidden();
    const auto* gameplay = FindWindow<GameplayWindow>();
    // Without a gameplay window there is no hub to wait for, so it counts as away.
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

// The player has opened no window over the town, but perhaps the hub.
bool IsTownInFront()
{
    const Halvern::UI::IWindow* top = Core::UI() ? Core::UI()->GetTopHistoryWindow() : nullptr;
    const auto keys = {WindowKeys::Gameplay, WindowKeys::MainMenu, WindowKeys::Empty};
    // No window at all counts as the town. The empty one does too, so the window that TryAgain
    // puts up does not silence the phone.
    return !top || std::ranges::find(keys, top->Key()) != keys.end();
}

bool CanHearPhone()
{
    return IsTownInFront() && AreResultsAway();
}

// True when it is going to show.
bool ScheduleRateMeWindow(float delay)
{
    auto* window = FindWindow<RateMeWindow>();
    if (!window || !window->CanShowRateMeWindow())
        return false;
    // Not over a window that the player has opened meanwhile: it stays due until the next win.
    const auto show = [] {
        if (IsTownInFront())
            ShowWindow<RateMeWindow>();
    };
    // Runs on real time, so the delay passes even while the game clock stands still.
    Core::StagehandHost()->InvokeAfterRealtime(show, delay);
    return true;
}

// The step that points at the phone cannot wait for itself.
bool AreTutorialsAway()
{
    return !DuskmereManager::IsTutorialActive()
        && (!TutorialManager::IsTutorialActive() || TutorialManager::CurrentStep() == TutorialStep::TakeFirstMission);
}

bool IsMissionWaiting()
{
    return MissionController::Ins && !MissionController::IsMissionLive()
        && MissionController::Ins->GetCurrentMissionDetails();
}

// Begun anew, a live mission would lose its steps and send its enemies a second time.
void BeginUnlessLive()
{
    if (MissionController::Ins && !MissionController::IsMissionLive())
        MissionController::Ins->ActiveCurrentMissionAssets();
}

} // namespace

void MissionSequences::OnWake()
{
    Ins = this;
    Listen(MissionController::OnMissionWantedEvent(), [this] { BeginSequence(OfferFirstMission()); });
    // Only losses are handled here. After a win the page has to pay first, and then calls
    // StartNextMission through MissionPages::Leave.
    Listen(MissionOutcome::Current().Counted, [this](bool won) {
        if (!won)
            MissionFail();
    });
}

void MissionSequences::BeginSequence(Routine routine)
{
    // Stopped first, so that the old routine cannot ring again. If it was inside Ring, it never
    // reaches its own HideWindow, which is why the phone is hidden here.
    sequence.Stop();
    HideWindow<PhoneHUD>(); // The call was for what is over.
    repeatedCallEnd = 0;
    sequence = StartRoutine(std::move(routine));
}

bool MissionSequences::IsCallWanted() const
{
    // Either reason is enough. The time limit keeps the phone ringing after a loss even while no
    // mission is waiting.
    return Clock::Time() < repeatedCallEnd || IsMissionWaiting();
}

// Not over a window that the player has opened, nor over the results page: the back key, meant for that one, would
// answer the phone.
Routine MissionSequences::Ring()
{
    while (IsCallWanted()) {
        co_await Until(&CanHearPhone);
        // The call may have lapsed while the player was busy in another window.
        if (!IsCallWanted())
            co_return;
        ShowWindow<PhoneHUD>();
        // Wakes when the call ends or a window covers the town. The phone goes away in both cases,
        // and in the second the loop waits to show it again.
        co_await Until([this] { return !IsCallWanted() || !CanHearPhone(); });
        HideWindow<PhoneHUD>();
    }
}

Routine MissionSequences::OfferFirstMission()
{
    co_await Seconds(3);
    co_await Until([] { return GameManager::HasPlayBegun() && IsHubAway(); });
    co_await Until(&AreTutorialsAway);
    co_await Seconds(1);
    co_await Ring();
}

void MissionSequences::MissionFail()
{
    BeginSequence(TryAgain());
}

Routine MissionSequences::TryAgain()
{
    co_await Seconds(0.1);
    ShowWindow<EmptyWindow>();
    co_await Seconds(0.5);
    // The level is reloaded only after the player has left the page about the loss.
    co_await Until(&AreResultsAway);
    co_await Seconds(1);
    GameManager::Ins->ReloadLevel();
    GameManager::ShowHub();
    OfferHub();
    constexpr float patience = 12;
    // Set here, since BeginSequence cleared it and the waits above would have used it up. Reloaded
    // at time 100, the phone may ring until 112, and longer if a mission is waiting.
    repeatedCallEnd = Clock::Time() + patience;
    co_await Ring();
}

void MissionSequences::ShowHideMission()
{
    HideWindow<PhoneHUD>();
    // Ends a timed call. A waiting mission would still keep Ring going, so BeginUnlessLive has to
    // follow.
    repeatedCallEnd = 0;
    if (!MissionController::Ins)
        return;
    BeginUnlessLive();
    if (auto* description = FindWindow<MissionWindow>()) {
        if (description->IsHidden())
            description->ShowCurrentMission(MissionController::Ins->GetCurrentMissionDetails());
        else
            description->Hide();
    }
    if (auto* list = FindWindow<MissionsWindow>())
        list->IsHidden() ? list->Show() : list->Hide();
}

void MissionSequences::ShowMission()
{
    // Not through BeginSequence: OfferNextMission calls this from within the running sequence,
    // which would then be stopped by its own call.
    StartRoutine(Describe());
}

Routine MissionSequences::Describe()
{
    IndicatorHintArrow::hideIndicator() = false;
    if (!FindWindow<MissionWindow>())
        co_return;
    HideWindow<MissionWindow>();
    co_await Seconds(1);
    BeginUnlessLive();
    // Looked up again, because the window found before the wait may be gone by now.
    auto* window = FindWindow<MissionWindow>();
    if (window && MissionController::Ins)
        window->ShowCurrentMission(MissionController::Ins->GetCurrentMissionDetails());
}

void MissionSequences::StartNextMission(float dalay)
{
    BeginSequence(OfferNextMission(dalay));
}

Routine MissionSequences::OfferNextMission(float dalay)
{
    // Whatever is needed of the details is copied before the first wait, and the pointer is not
    // used after it, as a mission can change in the meantime.
    const MissionDetails* next = MissionController::Ins ? MissionController::Ins->GetCurrentMissionDetails() : nullptr;
    const bool hasNext = next != nullptr;
    const bool skipsPhone = next && next->skipPhone;
    const float phoneDelay = next ? next->phoneDelay : MissionDetails().phoneDelay;
    const bool hasPopup = ScheduleRateMeWindow(skipsPhone ? 0.5f : 1.5f);
    OfferHub();

    constexpr float usualPause = 1.5f;
    if (hasNext)
        co_await Seconds(skipsPhone ? 1 : usualPause);
    co_await Until(&IsWindowHidden<RateMeWindow>);
    // The usual pause already counts towards phoneDelay: a delay of 4 leaves 2.5 seconds, while a
    // delay of 1 would leave -0.5 and is raised to 0.5.
    co_await Seconds(std::max(phoneDelay - usualPause, 0.5f));
    co_await Until(&CanHearPhone);
    // The extra delay is dropped when the rating window was scheduled, since that has already held
    // up the call.
    if (!skipsPhone && !hasPopup)
        co_await Seconds(dalay);
    co_await Until(&IsHubAway);
    if (!skipsPhone)
        co_await Ring();
    else if (IsMissionWaiting())
        ShowMission();
}

void DescribeMissionSequences(Engine::Types& types)
{
    types.Add<MissionSequences>("MissionSequences").Base<Component>();
}
