/*
 * Decides when to ask for a rating, and holds the clock still while the window is up.
 * CanShowRateMeWindow turns a mission that is due into a stored debt, which OnWillShow clears; the
 * mission's number is stored as well, so that it raises the debt only once. Remote values replace
 * the schedule when the plugins are ready, and until then the fields' own values hold.
 */
#include "Game/Front/Screens/Menus/RateMeWindow.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Sounds.h"
#include "Game/Front/Monetisation/GameplayInterstitials.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Missions/MissionController.h"

namespace {

constexpr int Never = -1;

StoredFlag HasRated()
{
    return {"Rated"};
}

StoredFlag IsOwed()
{
    return {"ForceShowRateMeWindow"};
}

// A race in between leaves the number of the next mission as it is.
StoredValue<int> LastMissionItWasDueAt()
{
    return {"RateMeWindow_LastMission", Never};
}

} // namespace

bool RateMeWindow::Rated()
{
    return HasRated().Get();
}

bool RateMeWindow::ForceShowRateMeWindow()
{
    return IsOwed().Get();
}

void RateMeWindow::Initialize()
{
    HudWindow::Initialize();
    if (QuixPluginsBinding::IsReady())
        IniRateMeWindow();
    else
        Listen(QuixPluginsBinding::InitializationEvent(), [this] { IniRateMeWindow(); });
}

void RateMeWindow::IniRateMeWindow()
{
    ENABLE_RATE_ME = RemoteValue::GetParameter(RemoteKeys::AsksForRating, ENABLE_RATE_ME);
    FIRST_RATE_ME_POPUP_ATTEMPT = RemoteValue::GetParameter(RemoteKeys::FirstRating, FIRST_RATE_ME_POPUP_ATTEMPT);
    RATE_ME_POPUP_ATTEMPT_INTERVAL =
        RemoteValue::GetParameter(RemoteKeys::RatingInterval, RATE_ME_POPUP_ATTEMPT_INTERVAL);
}

bool RateMeWindow::CanShowRateMeWindow() const
{
    // Only puts the prompt off: a debt that is already stored stays for a later call.
    if (blockRateMeWindow || QuixPluginsBinding::IsInReviewMode())
        return false;
    const int mission = MissionController::Ins ? MissionController::Ins->CurrentMission() : Never;
    // The last number has to differ, or asking again during the same mission would bring the
    // window back after it had been shown.
    if (ENABLE_RATE_ME && !Rated() && IsDueAt(mission) && mission != LastMissionItWasDueAt().Get()) {
        LastMissionItWasDueAt().Set(mission);
        IsOwed().Set(true);
    }
    // A debt from an earlier mission counts too, even when this one is not due.
    return ForceShowRateMeWindow();
}

bool RateMeWindow::IsDueAt(int mission) const
{
    const int interval = RATE_ME_POPUP_ATTEMPT_INTERVAL;
    const int sinceFirst = Amounts::Difference(mission, FIRST_RATE_ME_POPUP_ATTEMPT);
    if (FIRST_RATE_ME_POPUP_ATTEMPT == Never || interval == Never || sinceFirst < 0)
        return false;
    // With the first at 3 and an interval of 5, missions 3, 8 and 13 are due; with an interval of
    // 0, only mission 3. Testing for 0 first also keeps the remainder from dividing by it.
    return interval == 0 ? sinceFirst == 0 : sinceFirst % interval == 0;
}

void RateMeWindow::OnWillShow()
{
    IsOwed().Set(false);
    PlaySound("rate_me_show");
    HudWindow::OnWillShow();
    GameplayInterstitials::ResetInterval();
}

void RateMeWindow::OnShown()
{
    HudWindow::OnShown();
    // Paired with LetGo in OnHidden; without that the game would go on standing still.
    time.Take(Clock::Standstill());
}

void RateMeWindow::OnHidden()
{
    HudWindow::OnHidden();
    time.LetGo();
}

void RateMeWindow::ButtonRate()
{
    const auto* binding = QuixPluginsBinding::Instance();
    // Counts as rated only if the page reports success. Otherwise the prompt can fall due again at
    // a later mission.
    if (binding && binding->DisplayAppReviewPage())
        HasRated().Set(true);
    Hide();
}

void DescribeRateMeWindow(Engine::Types& types)
{
    types.Add<RateMeWindow>("RateMeWindow")
        .Base<Halvern::UI::HudWindow>()
        .Field("ENABLE_RATE_ME", &RateMeWindow::ENABLE_RATE_ME)
        .Field("FIRST_RATE_ME_POPUP_ATTEMPT", &RateMeWindow::FIRST_RATE_ME_POPUP_ATTEMPT)
        .Field("RATE_ME_POPUP_ATTEMPT_INTERVAL", &RateMeWindow::RATE_ME_POPUP_ATTEMPT_INTERVAL)
        .Field("blockRateMeWindow", &RateMeWindow::blockRateMeWindow)
        .Operation("ButtonRate", &RateMeWindow::ButtonRate)
        .Operation("ButtonLater", &RateMeWindow::ButtonLater);
}
