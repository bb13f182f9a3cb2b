/*
 * Turns the ads of the cross-promotion service into the states and results that the advertisements
 * service expects of a provider. Prepare takes an ad at once or starts a task that polls until
 * there is one; Show takes an ad again, passes on the collected tracking parameters and shows it.
 * From then on the ad's events drive the state through the handlers, which fill the result before
 * they change the state. The current ad, its subscriptions and the placement are shared by all
 * these steps, so taking an ad replaces the one before. Rewarded ads and banners override the
 * steps where they differ.
 */
#include "CrossPromo/AdvertisementsProvider/CrossPromoProviders.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Text/ClassName.h"
#include "CrossPromo/CrossPromoService.h"
#include "CrossPromo/WebViews/FullscreenAd.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern::Advertisements {
namespace CrossPromoProvider {
namespace {

constexpr double RetryDelay = 0.5; // Seconds.

CrossPromo::CrossPromoService* Service()
{
    return Core::GetService<CrossPromo::CrossPromoService>();
}

} // namespace

template<CrossPromo::AdUnit adUnit, class T, class Result>
bool CrossPromoProviderBase<adUnit, T, Result>::IsReady()
{
    auto* service = Service();
    if (!service) {
        Log::Error("[Advertisements:CrossPromoProvider] No Cross-Promotion service found.");
        return false;
    }
    // An empty placement asks for the ad unit as a whole.
    return currentPlacement.empty() ? service->IsAdAvailable(adUnit) : service->IsAdAvailable(adUnit, currentPlacement);
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
void CrossPromoProviderBase<adUnit, T, Result>::Prepare(const std::string& placement)
{
    auto* service = Service();
    if (!service)
        return Log::ErrorFormat("[{0}:Prepare] No cross promo service sound, aborting", ClassName(*this));
    service->PrepareQueues();
    // Later states are left alone here: preparing again while an ad is Ready does not by itself
    // fall back to Preparing.
    if (this->State() == AdState::PreInitialization)
        this->SetState(AdState::Preparing);
    Log::InfoFormat("[{0}:Prepare] placement : {1}", ClassName(*this), placement);
    if (!currentPlacement.empty() && currentPlacement != placement)
        Log::InfoFormat("[{0}:{1}] CrossPromo Placement changed", ClassName(*this), "Prepare");
    // Stored before IsReady, which reads it. A wait that is already running reads it on each pass
    // too: after Prepare("a") and then Prepare("b"), the one task waits for "b".
    currentPlacement = placement;
    if (IsReady())
        return this->SetState(TakeAd() ? AdState::Ready : AdState::PrepareFailed);
    // One wait at a time; a finished task is replaced by a new one.
    if (!waitTask || waitTask->IsDone())
        waitTask = WaitForAdReady();
    else
        Log::InfoFormat("[{0}:Prepare] Wait for Ad task was not null (still waiting).", ClassName(*this));
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
Engine::Task<> CrossPromoProviderBase<adUnit, T, Result>::WaitForAdReady()
{
    try {
        Log::InfoFormat("[{0}:WaitForAdReady] Starting wait for ad, state is {1}, isReady={2}", ClassName(*this),
            this->State(), IsReady());
        this->SetState(AdState::Preparing);
        // The core is asked first, since IsReady logs an error whenever the service is missing,
        // which would repeat on every pass during startup. Deinitialize ends the loop through
        // hasStopped, at the latest after the current delay.
        for (int pass = 0; !hasStopped && !(Core::IsInitialized() && IsReady()); pass++) {
            // Logged after about 0.5 and 1.5 seconds and then no more, so that a long wait does
            // not fill the log.
            if (pass == 1 || pass == 3)
                Log::InfoFormat("[{0}:WaitForAdReady] Waiting for ad.", ClassName(*this));
            co_await Engine::Delay(RetryDelay);
        }
        if (hasStopped)
            co_return;
        // Show may have been called during the delay. Taking an ad now would drop the
        // subscriptions to the one on the screen, and its hiding would go unnoticed.
        const AdState state = this->State();
        if (state == AdState::WillShow || state == AdState::Showing || state == AdState::Clicked) {
            Log::InfoFormat("[{0}:WaitForAdReady] Ad already set, skipping subscription refresh.", ClassName(*this));
            co_return;
        }
        const bool isReady = TakeAd();
        Log::InfoFormat(
            "[{0}:WaitForAdReady] WaitForAdReady completed, ad is ready. isReady= {1}", ClassName(*this), isReady);
        this->SetState(isReady ? AdState::Ready : AdState::PrepareFailed);
    } catch (const std::exception& problem) {
        Log::ErrorFormat("[{0}:WaitForAdReady] exception: {1}", ClassName(*this), problem.what());
        this->SetState(AdState::PrepareFailed);
    }
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
bool CrossPromoProviderBase<adUnit, T, Result>::TakeAd()
{
    // Dropped first, so that events of the previous ad no longer reach the handlers, even when
    // there is no new ad.
    adEvents.Clear();
    auto* service = Service();
    currentAd = !service           ? nullptr
        : currentPlacement.empty() ? service->GetAd(adUnit)
                                   : service->GetAd(adUnit, currentPlacement);
    Log::InfoFormat("[{0}] Getting and subscribing ad. New ad exists ? {1}", ClassName(*this), currentAd != nullptr);
    if (!currentAd)
        return false;
    // The handlers for shown and hidden are virtual, so the banner and rewarded versions run from
    // here as well.
    currentAd->Shown().Subscribe(adEvents, [this] { OnAdShownHandler(); });
    currentAd->ShowFailed().Subscribe(adEvents, [this] { OnFailedToShowHandler(); });
    currentAd->Clicked().Subscribe(adEvents, [this] { OnClickedHandler(); });
    currentAd->Hidden().Subscribe(adEvents, [this] { OnHiddenHandler(); });
    return true;
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
void CrossPromoProviderBase<adUnit, T, Result>::Show(const std::string& placement)
{
    if (!currentPlacement.empty() && currentPlacement != placement)
        Log::InfoFormat("[{0}:{1}] CrossPromo Placement changed : was {2} new {3}", ClassName(*this), "Show",
            currentPlacement, placement);
    Log::InfoFormat("[{0}:{1}] CrossPromo showing ad", ClassName(*this), "Show");
    currentPlacement = placement;
    // Each show gets its own result; the next CurrentResult creates it with the placement just
    // stored.
    currentResult = nullptr;
    if (!TakeAd()) {
        Log::ErrorFormat("[{0}:Show] No ad to show", ClassName(*this));
        return this->SetState(AdState::ShowFailed);
    }
    // Set before the ad is shown, because an ad that raises its events from within Show would
    // otherwise have its newer state overwritten with WillShow.
    this->SetState(AdState::WillShow);
    // The exchange empties the list, so the parameters count for one show. When no ad was found
    // the method has returned before this, and they are kept for the next attempt.
    for (const auto& [key, value] : std::exchange(trackingParams, {}))
        currentAd->AddTrackingParam(key, value);
    currentAd->Show();
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
std::shared_ptr<T> CrossPromoProviderBase<adUnit, T, Result>::CurrentResult()
{
    if (!currentResult) {
        Log::InfoFormat("[{0}] Creating result", ClassName(*this));
        currentResult = std::make_shared<Result>(currentPlacement);
    }
    return currentResult;
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
void CrossPromoProviderBase<adUnit, T, Result>::AddTrackingParameter(const std::string& key, const std::string& value)
{
    // Adding a key twice keeps one entry with the later value: "a" = "1" and then "a" = "2" leaves
    // "a" = "2" in its first place.
    const auto found = std::ranges::find(trackingParams, key, &std::pair<std::string, std::string>::first);
    if (found == trackingParams.end())
        trackingParams.emplace_back(key, value);
    else
        found->second = value;
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
bool CrossPromoProviderBase<adUnit, T, Result>::IsOfflineFill()
{
    if constexpr (adUnit == CrossPromo::AdUnit::MoreGames)
        return false; // Its page never comes from a queue.
    // Without a current ad, as after hiding, the answer is false.
    return currentAd
        && currentAd->DisplayedAdInfo()->PlacementIdentifier() == CrossPromo::CrossPromoConfigNode::OfflineQueueName;
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
void CrossPromoProviderBase<adUnit, T, Result>::OnAdShownHandler()
{
    Log::InfoFormat("[{0}:OnAdShownHandler] ", ClassName(*this));
    CurrentResult()->SetWasSuccess(true);
    this->SetState(AdState::Showing);
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
void CrossPromoProviderBase<adUnit, T, Result>::OnFailedToShowHandler()
{
    Log::InfoFormat("[{0}:OnFailedToShowHandler] ", ClassName(*this));
    CurrentResult()->SetWasSuccess(false);
    CurrentResult()->SetErrorDescription(Format("[{0}] Failed to show Ad", ClassName(*this)));
    adEvents.Clear();
    this->SetState(AdState::ShowFailed);
    // Dropped after the state change, so that code reacting to ShowFailed can still read the
    // error, while a later request starts with a fresh result.
    currentResult = nullptr;
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
void CrossPromoProviderBase<adUnit, T, Result>::OnClickedHandler()
{
    CurrentResult()->SetWasClicked(true);
    this->SetState(AdState::Clicked);
}

template<CrossPromo::AdUnit adUnit, class T, class Result>
void CrossPromoProviderBase<adUnit, T, Result>::OnHiddenHandler()
{
    CurrentResult()->SetWasSuccess(true);
    // The result is not dropped here: it stays readable after Finished until the next show.
    adEvents.Clear();
    currentAd = nullptr;
    this->SetState(AdState::Finished);
}

void CrossPromoRewardedProvider::OnHiddenHandler()
{
    // Before the base handler, which lets go of the ad and reports Finished; by then the result
    // must already say whether there was a reward.
    if (const auto ad = std::dynamic_pointer_cast<CrossPromo::Rewarded>(currentAd))
        CurrentResult()->SetWasRewarded(ad->GrantReward());
    CrossPromoProviderBase::OnHiddenHandler();
}

void CrossPromoBannerProvider::Deinitialize()
{
    CrossPromoProviderBase::Deinitialize();
    if (currentAd)
        currentAd->Destroy(); // The plug-in would leave it on the screen for good.
}

void CrossPromoBannerProvider::Show(const std::string& placement)
{
    // A hide requested for an earlier banner must not hide this one, and this one has not appeared
    // yet.
    hideRequested = false;
    hasAppeared = false;
    if (currentAd)
        currentAd->Destroy(); // The plug-in shows one at a time.
    CrossPromoProviderBase::Show(placement);
    // Covers both a missing ad and one that reported its failure while Show was still running.
    if (State() == AdState::ShowFailed)
        return;
    CurrentResult()->SetWasSuccess(true);
    SetState(AdState::Showing);
}

void CrossPromoBannerProvider::OnAdShownHandler()
{
    CrossPromoProviderBase::OnAdShownHandler();
    hasAppeared = true;
    if (hideRequested)
        Hide();
}

void CrossPromoBannerProvider::Hide()
{
    Log::InfoFormat("[{0}] Hiding banner (current ad exists? {1})", ClassName(*this), currentAd != nullptr);
    // Before the banner appears, a hide is merely noted: Show, then Hide sets hideRequested, and
    // the shown event sets hasAppeared and calls Hide again, which clears the request and hides
    // the ad.
    hideRequested = !hasAppeared;
    // The local pointer keeps the ad alive during the call, as its hidden event makes the handler
    // reset currentAd.
    if (const auto ad = currentAd; ad && hasAppeared)
        ad->Hide();
}

void CrossPromoBannerProvider::Destroy()
{
    Log::InfoFormat("[{0}] Destroying banner (current ad exists? {1})", ClassName(*this), currentAd != nullptr);
    // Held locally because OnHiddenHandler resets currentAd.
    if (const auto ad = currentAd) {
        ad->Destroy();
        OnHiddenHandler(); // It does not say so itself.
    }
}

} // namespace CrossPromoProvider

void DescribeCrossPromoProviders(Engine::Types& types)
{
    using namespace CrossPromoProvider;
    // Prefix of the registered names. Each provider is registered under the unit interface of its
    // own result type and under the common cross-promotion interface.
    const std::string space = "Halvern.Advertisements.CrossPromoProvider.";
    types.Add<CrossPromoBannerProvider>(space + "CrossPromoBannerProvider")
        .Base<IAdUnitProvider<IBannerAdResult>>()
        .Base<ICrossPromoProvider>();
    types.Add<CrossPromoInterstitialProvider>(space + "CrossPromoInterstitialProvider")
        .Base<IAdUnitProvider<IInterstitialAdResult>>()
        .Base<ICrossPromoProvider>();
    types.Add<CrossPromoRewardedProvider>(space + "CrossPromoRewardedProvider")
        .Base<IAdUnitProvider<IRewardedAdResult>>()
        .Base<ICrossPromoProvider>();
    types.Add<CrossPromoMoreGamesProvider>(space + "CrossPromoMoreGamesProvider")
        .Base<IAdUnitProvider<CrossPromo::AdvertisementsProvider::IMoreGamesAdResult>>()
        .Base<ICrossPromoProvider>();
}

} // namespace Halvern::Advertisements
