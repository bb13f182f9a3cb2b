/*
 * Covers the screen with the next tip, then hides after a wait that is extended while a scene
 * change runs. Each start of the countdown replaces the routine before it, so an older wait cannot
 * close the window early.
 */
#include "Game/Front/Screens/Play/LoadingWindow.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "UI/Controls/Label.h"
#include "UI/Hierarchy/Hierarchy.h"

namespace {

const StoredValue<int> TipsShown{.key = "LoadingTipsShown"};

} // namespace

void LoadingWindow::Show(float hideAfterSeconds)
{
    hideAfter = hideAfterSeconds;
    Show();
}

void LoadingWindow::Show(const Halvern::UI::ShowCall& args)
{
    // When the window is already up, the wait starts anew with the present hideAfter.
    if (IsVisible())
        BeginCountdown();
    HudWindow::Show(args);
}

// Nobody is told, unlike with other windows.
void LoadingWindow::OnWillShow()
{
    countdown.Stop();
    ParentHierarchy()->UpdateRenderQueue(*this);
    if (!tip || tips.empty())
        return;
    const int shown = TipsShown.Get();
    // With 3 tips and a count of 7, index 1 is shown and 8 is stored.
    tip->SetText(tips[static_cast<std::size_t>(shown) % tips.size()]);
    TipsShown.Set(shown + 1);
}

void LoadingWindow::OnShown()
{
    HudWindow::OnShown();
    BeginCountdown();
}

void LoadingWindow::BeginCountdown()
{
    countdown.Stop();
    countdown = StartRoutine(CountDown());
}

Routine LoadingWindow::CountDown()
{
    co_await Seconds(hideAfter);
    while (SceneLoader::IsChangingScene())
        co_await NextFrame();
    Hide();
}

void DescribeLoadingWindow(Engine::Types& types)
{
    types.Add<LoadingWindow>("LoadingWindow")
        .Base<Halvern::UI::HudWindow>()
        .Field("hideAfter", &LoadingWindow::hideAfter)
        .Field("tip", &LoadingWindow::tip)
        .Field("tips", &LoadingWindow::tips);
}
