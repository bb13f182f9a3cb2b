/*
 * Runs the cycle that keeps banners on the screen. ShowInternal starts the coroutine SwapTimer,
 * which at each turn has ShowBannerAsync pick and show a provider, reports the outcome and waits
 * before the next turn. Hide, Destroy and Deinitialize end the cycle by cancelling its token.
 * Whether it comes back depends on two things: wasBannerShown holds the wish for a banner, and
 * IsCovered tells whether a fullscreen advertisement or lost focus stands in the way. When the
 * cover goes, the current placement is shown again.
 */
#include "Advertisements/BannerController.h"

#include "Core/Advertisements/AdResultBase.h"
#include "Core/Advertisements/AdvertisementsConfigNode.h"
#include "Core/Advertisements/AdvertisementsExtensions.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Text/ClassName.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <utility>

namespace Halvern::Advertisements {
namespace Banners {
namespace {

constexpr const char* LogPreamble = "[Advertisements:BannerController]";
// Lower bound of the wait between turns. Without it, a refresh time of 0 would make failed turns
// repeat with no pause.
constexpr int ShortestPause = 1000; // Milliseconds.

} // namespace

BannerController::BannerController()
    : refreshTime(AdvertisementsConfigNode::Current().bannerRefreshTimeMs)
{
    auto* host = Core::GetService<Vantor::IStagehandHostService>();
    // Without this subscription hasFocus stays true, and only fullscreen advertisements count as a
    // cover.
    if (host && AdvertisementsConfigNode::Current().destroyBannersOnFocusLost)
        focus = host->ApplicationFocus().Subscribe([this](bool isFocused) { OnApplicationFocus(isFocused); });
}

void BannerController::Deinitialize()
{
    StopTimer();
    AdUnitController::Deinitialize();
}

std::shared_ptr<IBannerAdResult> BannerController::GetDefaultResult()
{
    return std::make_shared<BannerAdResult>(currentPlacement);
}

void BannerController::ShowInternal(const std::string& placement)
{
    // Set even when the banner has to wait: the handlers that run when a cover goes show it again
    // only if this is true.
    wasBannerShown = true;
    isCurrentlyShowing = true;
    if (isFullscreenAdShown)
        Log::Info("[Advertisements:BannerController:ShowInternal] Not showing banner because isFullscreenAdShown is "
                  "true");
    if (IsCovered())
        return;
    // A new show replaces a running cycle; two at once would both keep switching banners.
    StopTimer();
    timer.emplace();
    // The coroutine takes the placement and the token by value, because it can run on after this
    // call has returned and after StopTimer has emptied the member.
    SwapTimer(placement, *timer);
}

void BannerController::StopTimer()
{
    // The request comes before the reset: the coroutine holds its own token and learns of the end
    // only through the request.
    if (timer)
        timer->Request();
    timer.reset();
}

void BannerController::StopTurns()
{
    StopTimer();
    isCurrentlyShowing = false;
    isShowPending = false; // It may never have come to the screen.
    // Hide settles this flag before it calls here. Still true means that the banner is merely
    // covered, so no result is sent yet; otherwise the callback gets a result with the error
    // "Hidden".
    if (wasBannerShown)
        return; // It comes again.
    const auto result = GetDefaultResult();
    result->SetErrorDescription("Hidden");
    SendResultCallback(*result);
}

Engine::Task<> BannerController::SwapTimer(std::string placement, Engine::Cancellation cancellation)
{
    while (!cancellation.IsRequested()) {
        bool isShown = false;
        try {
            isShown = co_await ShowBannerAsync(placement, cancellation);
        } catch (const Engine::Cancelled&) {
        } catch (...) {
            Log::ErrorFormat("{0} Exception while performing {1} in {2}: {3}", LogPreamble, "ShowInternal", "SwapTimer",
                Exceptions::Current());
        }
        // Asked again because the request may have come while the show was awaited. A cancelled
        // wait, which is caught without a log entry, also leaves here, before a finish is
        // reported.
        if (cancellation.IsRequested())
            break;
        if (isShown)
            StateChangedHandler(AdState::Finished);
        else
            HandleFinish(nullptr); // The provider's result is that of the turn before.
        // With a refresh time of 0 or less, a banner that shows ends the cycle, whereas a failed
        // turn goes on to the delay and is tried again.
        if (isShown && refreshTime <= 0)
            co_return; // This one stays.
        // A refresh time of 500 waits 1000 ms, one of 1500 waits 1500 ms, passed on as 1.5
        // seconds. The delay does not take the token, so a cancelled cycle ends only once the
        // pause is over.
        const int pause = std::max(refreshTime, ShortestPause);
        Log::InfoFormat("{0} {1} Starting delay of {2} ms", LogPreamble, "SwapTimer", pause);
        co_await Engine::Delay(pause / 1000.0);
    }
    Log::InfoFormat("{0} {1} Swap timer cancelled", LogPreamble, "SwapTimer");
}

Engine::Task<bool> BannerController::ShowBannerAsync(std::string placement, Engine::Cancellation cancellation)
{
    if (!currentSelector)
        co_return false;
    IAdUnitProviderBase* provider = co_await currentSelector->SelectProvider(providers, placement, false, cancellation);
    if (!provider) {
        Log::InfoFormat("[{0}:{1}] Current provider is null (returned from selector {2}), cannot show.",
            "Advertisements", "ShowBannerAsync", ClassName(currentSelector.get()));
        co_return false;
    }
    // Preparation can succeed although the cycle was cancelled meanwhile; showing then would bring
    // up a banner after Hide.
    if (!co_await AdvertisementsExtensions::PrepareOrTimeout(provider, placement, cancellation)
        || cancellation.IsRequested())
        co_return false;

    SetCurrentProvider(provider);
    StopListeningToProvider();
    // The map is keyed by provider, so one that is chosen again replaces its entry instead of
    // adding a second.
    shownProviders[provider] = provider->StateChanged().Subscribe([this](AdState state) {
        // That one hides or finishes does not end the turns.
        if (state >= AdState::WillShow && state <= AdState::Clicked)
            StateChangedHandler(state);
    });
    Log::InfoFormat(
        "[{0}:{1}] Calling Show() using provider '{2}'.", "Advertisements", "ShowBannerAsync", ClassName(provider));
    // The others are hidden only after the new one was asked to show, and if Show throws they stay
    // as they are.
    provider->Show(placement);
    HideExcluding(provider);
    co_return true;
}

void BannerController::HandleFinish(std::shared_ptr<IAdResult> result)
{
    if (!result)
        result = GetDefaultResult();
    if (const IAdUnitProviderBase* provider = currentProvider) {
        // typeid on the dereferenced pointer yields the provider's concrete class, not its
        // interface.
        result->SetProviderType(Engine::DynamicTypeOf(typeid(*provider)));
        StopListeningToProvider();
    }
    InvokeFinished(*result);
    stateChanged.Raise(AdState::Finished);
}

// Serves both a caller's wish and a cover. Under a cover, a banner that was shown or is still
// pending keeps wasBannerShown and returns later; without one the flag falls to false and the
// hiding is final. So the event handlers must set their cover flag before they call this.
void BannerController::Hide()
{
    if (HasPutOff() && !IsCovered())
        PutOff([this] { Hide(); }); // Or it would come after all.
    // One that still loads comes later, like one that was there.
    wasBannerShown = IsCovered() && (wasBannerShown || isShowPending);
    StopTurns(); // First: a provider that hides ends the wait for it.
    HideExcluding(nullptr);
}

void BannerController::HideExcluding(const IAdUnitProviderBase* toExclude)
{
    for (IAdUnitProviderBase* provider : providers) {
        auto* hideable = dynamic_cast<IHideableAdProvider*>(provider);
        if (!hideable || provider == toExclude)
            continue;
        // Caught for each provider, so that one that throws does not keep the rest on the screen.
        try {
            hideable->Hide();
        } catch (...) {
            Log::InfoFormat(
                "[{0}] Exception while hiding {1}: {2}", LogPreamble, ClassName(provider), Exceptions::Current());
        }
    }
}

void BannerController::Destroy()
{
    StopTurns();
    for (IAdUnitProviderBase* provider : providers) {
        try {
            if (auto* destroyable = dynamic_cast<IDestroyableAdProvider*>(provider))
                destroyable->Destroy();
        } catch (...) {
            Log::InfoFormat(
                "[{0}] Exception while destroying {1}: {2}", LogPreamble, ClassName(provider), Exceptions::Current());
        }
    }
}

void BannerController::OnAdEvent(const Events::FullscreenAdShownEvent& /*adEvent*/)
{
    isFullscreenAdShown = true;
    Hide();
}

void BannerController::OnAdEvent(const Events::FullscreenAdHiddenEvent& /*adEvent*/)
{
    // A hidden event without a shown one before it does nothing. If the focus is still lost,
    // ShowInternal stops at IsCovered, and the return of the focus shows the banner instead.
    if (std::exchange(isFullscreenAdShown, false) && wasBannerShown)
        ShowInternal(currentPlacement);
}

void BannerController::OnApplicationFocus(bool isFocused)
{
    // Only a change counts: hasFocus starts as true, so a first report of true shows nothing anew.
    if (std::exchange(hasFocus, isFocused) == isFocused)
        return;
    if (!isFocused)
        Hide();
    else if (wasBannerShown)
        ShowInternal(currentPlacement);
}

} // namespace Banners

void DescribeBannerController(Engine::Types& types)
{
    // The base matters: AdvertisementsService finds a controller by asking the registry for the
    // classes that derive from a unit's controller type.
    types.Add<Banners::BannerController>("Halvern.Advertisements.Banners.BannerController")
        .Base<IAdUnitController<IBannerAdResult>>();
}

} // namespace Halvern::Advertisements
