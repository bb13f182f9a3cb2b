/*
 * Announces completed achievements one at a time. ShowNotification fills the entry and sets
 * hasNews; BeginToast uses up that flag and starts the routine, at once in a visible window,
 * otherwise from OnShown.
 */
#include "Game/Front/Screens/Achievements/NotificationsWindow.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Front/Screens/Achievements/UIAchievementEntry.h"
#include "Game/Front/Screens/Kit/EffectWrapper.h"

#include <utility>

namespace {

constexpr float StaySeconds = 4;
constexpr float LeaveSeconds = 1;

} // namespace

void NotificationsWindow::Initialize()
{
    Listen(Achievements::OnCompleted(), [this](const AchievementParameters& record) { ShowNotification(record); });
    HudWindow::Initialize();
}

void NotificationsWindow::ShowNotification(const AchievementParameters& record)
{
    achievementNotification->SetData(record);
    hasNews = true;
    // When the window is already on its way in, neither branch runs: OnShown starts the toast,
    // with the newest record.
    if (IsVisible())
        BeginToast();
    else if (!IsShowing())
        Show();
}

void NotificationsWindow::OnShown()
{
    HudWindow::OnShown();
    BeginToast();
}

void NotificationsWindow::BeginToast()
{
    // A show without news starts no toast.
    if (!std::exchange(hasNews, false))
        return;
    // An older routine would hide the new message early: one that comes after 3 seconds would stay
    // for 1 instead of 4.
    toast.Stop();
    toast = StartRoutine(Toast());
}

Routine NotificationsWindow::Toast()
{
    const Ref<EffectWrapper> effect = achievementNotification->Object().GetComponent<EffectWrapper>();
    effect->Show();
    co_await Seconds(StaySeconds);
    effect->Hide();
    // Gives the effect time to leave before the window goes.
    co_await Seconds(LeaveSeconds);
    Hide();
}

void DescribeNotificationsWindow(Engine::Types& types)
{
    types.Add<NotificationsWindow>("NotificationsWindow")
        .Base<Halvern::UI::HudWindow>()
        .Field("achievementNotification", &NotificationsWindow::achievementNotification);
}
