/*
 * Shows or hides the banner as the focus moves between windows. Once the services run, a focused
 * window that shows or regains the focus goes to DecideFor, and one that hides takes its banner
 * along. The plugin's events lead only to delayed hiding. The choice rests on CanShowBanner, which
 * looks for the window's key in two lists and needs banners enabled and a network.
 */
#include "Game/Front/Monetisation/BannerController.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Engine/Application/Application.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"

#include <algorithm>

namespace {

constexpr float DelayOfFirstRefresh = 1;
constexpr float DelayOfForcedHiding = 0.1f;

bool Holds(const std::vector<std::string>& keys, const std::string& key)
{
    return std::ranges::find(keys, key) != keys.end();
}

bool AreAllowed()
{
    return QuixPluginsBinding::IsReady() && QuixPluginsBinding::AreBannersEnabled()
        && Engine::Application::NetworkReachability() != Engine::Reachability::None;
}

} // namespace

void BannerController::OnStart()
{
    Listen(QuixPluginsBinding::BannerDisplayEvent(), [this] {
        // The banner may appear only after the focus has moved to a window without one.
        if (!IsWanted())
            CallLater(&BannerController::ForceHideBanner, DelayOfForcedHiding);
    });
    Listen(QuixPluginsBinding::InitializationEvent(), [this] {
        if (QuixPluginsBinding::IsReady())
            RefreshBanner(DelayOfFirstRefresh);
    });
    // The plugin, like the services below, may have been ready before this start, so the state is
    // checked besides listening.
    if (QuixPluginsBinding::IsReady())
        RefreshBanner(DelayOfFirstRefresh);
    Listen(Core::InitializationSucceeded(), [this] { ListenToWindows(); });
    if (Core::IsInitialized())
        ListenToWindows();
}

void BannerController::ListenToWindows()
{
    if (!Core::UI())
        return;
    auto& ui = *Core::UI();
    Listen(ui.WindowWillShow(), [this](const Halvern::UI::IWindow& window) {
        // A window that shows without having the focus, such as a notice, changes nothing.
        if (Core::UI()->GetCurrentFocusedWindow() == &window)
            DecideFor(window);
    });
    // What lay over it has gone.
    Listen(ui.WindowFocused(), [this](const Halvern::UI::IWindow& window) {
        if (window.IsVisible())
            DecideFor(window);
    });
    Listen(ui.WindowWillHide(), [this](const Halvern::UI::IWindow& window) {
        if (Core::UI()->GetCurrentFocusedWindow() == &window && CanShowBanner(window.Key()))
            ForceHideBanner();
    });
}

void BannerController::DecideFor(const Halvern::UI::IWindow& window)
{
    // A forced hiding may still be waiting out its 0.1 seconds, and would take away the banner
    // shown below.
    CancelCall(&BannerController::ForceHideBanner);
    QuixPluginsBinding* binding = QuixPluginsBinding::Instance();
    if (!binding)
        return;
    if (CanShowBanner(window.Key()))
        binding->ShowBanner();
    else
        binding->HideBanner();
}

bool BannerController::CanShowGameplayBanner(const std::string& board) const
{
    return AreAllowed() && QuixPluginsBinding::AreGameplayBannersEnabled() && Holds(gameplayWindowsWithBanner, board);
}

bool BannerController::CanShowBanner(const std::string& board) const
{
    // A key in both lists needs only the general permission, since the second test does not ask
    // about banners during play.
    return CanShowGameplayBanner(board) || (AreAllowed() && Holds(windowsWithBanner, board));
}

bool BannerController::IsWanted() const
{
    const auto* focused = Core::UI() ? Core::UI()->GetCurrentFocusedWindow() : nullptr;
    return focused && CanShowBanner(focused->Key());
}

void BannerController::RefreshBanner(float delay)
{
    // The last request counts: a delay of 1 asked for at 0.0 and again at 0.4 gives one check, at
    // 1.4.
    CancelCall(&BannerController::HideWhereUnwanted);
    CallLater(&BannerController::HideWhereUnwanted, delay);
}

void BannerController::HideWhereUnwanted()
{
    // IsWanted is also false when no window has the focus, so that case is tested apart and leaves
    // the banner as it is.
    if (Core::UI() && Core::UI()->GetCurrentFocusedWindow() && !IsWanted())
        ForceHideBanner();
}

void BannerController::ForceHideBanner()
{
    if (QuixPluginsBinding* binding = QuixPluginsBinding::Instance())
        binding->HideBanner();
}

void DescribeBannerController(Engine::Types& types)
{
    types.Add<BannerController>("BannerController")
        .Base<Component>()
        .Field("windowsWithBanner", &BannerController::windowsWithBanner)
        .Field("gameplayWindowsWithBanner", &BannerController::gameplayWindowsWithBanner);
}
