/*
 * Turns requests for advertisements into calls to the ad unit manager, and its reports into states
 * and results. Prepare and Show wait for the library where needed and then hand over to the
 * manager, which answers through BeginResult and the OnAd methods. The banner has its own Show,
 * with a flag that lets Hide and Destroy call off a show that still waits. Initialize has to come
 * first, as it creates the manager that the other methods use.
 */
#include "Advertisements/Mediation/LevelPlayProviders.h"

#include "Advertisements/Mediation/LevelPlayInitializer.h"
#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

namespace Halvern::Advertisements {
namespace LevelPlay {

// The bodies of this template are here and not in the header, so a new kind of provider must be
// instantiated in this source file to link.
template<class T, class Result>
void LevelPlayProviderBase<T, Result>::Initialize()
{
    adUnitManager = std::make_unique<AdUnitManager>(format, *this);
    // The task is not awaited; this only gives the start a lead. With the setting off, the first
    // Prepare or banner Show starts the library.
    if (LevelPlayConfigNode::Current().startMediationOnInitialization)
        LevelPlayInitializer::EnsureIronSourceIsInitialized();
}

template<class T, class Result>
void LevelPlayProviderBase<T, Result>::Prepare(const std::string& placement)
{
    Log::InfoFormat(
        "[LevelPlay:{0}] Prepare() called for placement: {1} (current state: {2})", format, placement, this->State());
    // Kept before the early return, so that a later Show without a placement uses this name even
    // if nothing had to be loaded.
    currentPlacement = placement;
    // A ready manager needs no new load. In PreInitialization the method goes on all the same, so
    // that the state moves on to Preparing.
    if (IsReady() && this->State() != AdState::PreInitialization)
        return;
    this->SetState(AdState::Preparing);
    LoadOnceStarted();
}

template<class T, class Result>
Engine::Task<> LevelPlayProviderBase<T, Result>::LoadOnceStarted()
{
    // Prepare has returned to its caller by the time a pending start completes. If the start
    // fails, the load waits here for one that succeeds.
    co_await LevelPlayInitializer::EnsureIronSourceIsInitialized();
    adUnitManager->LoadAll();
}

template<class T, class Result>
void LevelPlayProviderBase<T, Result>::Show(const std::string& placement)
{
    Log::InfoFormat(
        "[LevelPlay:{0}] Show() called for placement: {1} (current state: {2})", format, placement, this->State());
    // Prepare doesn't wait for the load, so the manager's Show below may be reached while nothing
    // is loaded yet.
    if (!IsReady())
        Prepare(placement);
    adUnitManager->Show(placement.empty() ? currentPlacement : placement);
}

template<class T, class Result>
void LevelPlayProviderBase<T, Result>::OnAdShown(const AdInfo& info)
{
    Log::InfoFormat(
        "[LevelPlay:{0}] OnAdShown() - adInfo: {1}, revenue: {2}", format, info.adUnitId, info.revenue.value_or(0));
    // The OnAd methods write to currentResult without a check, so the manager has to call
    // BeginResult before it reports on a show.
    currentResult->SetWasSuccess(true);
    SetAdInfo(info);
    // The state may already be Showing, set through SetStateInternal, and is then not set a second
    // time.
    if (this->State() != AdState::Showing)
        this->SetState(AdState::Showing);
}

template<class T, class Result>
void LevelPlayProviderBase<T, Result>::OnAdClicked(const AdInfo& info)
{
    Log::InfoFormat("[LevelPlay:{0}] OnAdClicked() '{1}'", format, info.adUnitId);
    currentResult->SetWasClicked(true);
    this->SetState(AdState::Clicked);
}

template<class T, class Result>
void LevelPlayProviderBase<T, Result>::OnAdRewarded(const AdInfo& info, const AdReward& reward)
{
    Log::InfoFormat("[LevelPlay:{0}] OnAdRewarded() - adInfo: {1}, revenue: {2} reward {3}:{4}", format, info.adUnitId,
        info.revenue.value_or(0), reward.name, reward.amount);
    // Decided at compile time, because the same body also serves results that have no
    // SetWasRewarded. For those the report is only logged.
    if constexpr (std::is_base_of_v<IRewardedAdResult, Result>)
        currentResult->SetWasRewarded(true);
}

template<class T, class Result>
void LevelPlayProviderBase<T, Result>::OnAdClosed(const AdInfo& info)
{
    Log::InfoFormat("[LevelPlay:{0}] OnAdClosed() '{1}', Setting state to Finished", format, info.adUnitId);
    // The result is completed before the state changes, so that a listener to Finished reads the
    // final information.
    SetAdInfo(info);
    this->SetState(AdState::Finished);
}

template<class T, class Result>
void LevelPlayProviderBase<T, Result>::OnAdShowFailed(const AdInfo* info, const AdError* error)
{
    currentResult->SetWasSuccess(false);
    // Both pointers may be null. Without an error the description is "Unknown error" and the
    // logged code 0; without information the result keeps what it had.
    currentResult->SetErrorDescription(error && !error->errorMessage.empty() ? error->errorMessage : "Unknown error");
    if (info)
        SetAdInfo(*info);
    Log::ErrorFormat("[LevelPlay:{0}] OnAdShowFailed() - adInfo: {1}, error code: {2}, description: {3}", format,
        info ? info->adUnitId : "null", error ? error->errorCode : 0, currentResult->ErrorDescription());
    this->SetState(AdState::ShowFailed);
}

template<class T, class Result>
void LevelPlayProviderBase<T, Result>::SetAdInfo(const AdInfo& info)
{
    // Banner results are no ILevelPlayResult, so for them this does nothing.
    if constexpr (std::is_base_of_v<ILevelPlayResult, Result>)
        currentResult->adInfo = info;
}

void LevelPlayBannerProvider::Show(const std::string& placement)
{
    if (!placement.empty())
        currentPlacement = placement;
    // Several calls during the start share one waiting task. It reads currentPlacement only after
    // the wait, so the last name given wins.
    if (!std::exchange(isWaiting, true))
        ShowOnceStarted();
}

Engine::Task<> LevelPlayBannerProvider::ShowOnceStarted()
{
    co_await LevelPlayInitializer::EnsureIronSourceIsInitialized();
    // Hide or Destroy has cleared the flag meanwhile, so nothing may appear. After Show, Hide and
    // Show two tasks wait: the first to resume takes the flag, and the other ends here.
    if (!std::exchange(isWaiting, false))
        co_return;
    adUnitManager->Show(currentPlacement);
    // The turn of this banner ends at once, though it still loads.
    currentResult->SetWasSuccess(true);
}

void LevelPlayBannerProvider::Hide()
{
    Log::Info("[LevelPlay] Hiding all banners");
    isWaiting = false;
    // The cast throws if an ad is no BannerWrapper, so the manager of this provider must hold
    // banners only.
    for (const auto& ad : adUnitManager->Ads())
        dynamic_cast<BannerWrapper&>(*ad).HideAd();
    SetState(AdState::Hidden);
}

void LevelPlayBannerProvider::Destroy()
{
    Log::Info("[LevelPlay] Destroying All banners ");
    isWaiting = false;
    for (const auto& ad : adUnitManager->Ads())
        dynamic_cast<BannerWrapper&>(*ad).DestroyAd();
    SetState(AdState::Hidden);
}

} // namespace LevelPlay

void DescribeMediationProviders(Engine::Types& types)
{
    using namespace LevelPlay;
    // Each provider is registered with the interface of its own format as its base. The further
    // interfaces, such as IPlacementCap, are not told to the registry.
    const std::string space = "Halvern.Advertisements.LevelPlay.";
    types.Add<LevelPlayInterstitialProvider>(space + "LevelPlayInterstitialProvider")
        .Base<IAdUnitProvider<IInterstitialAdResult>>();
    types.Add<LevelPlayRewardedProvider>(space + "LevelPlayRewardedProvider")
        .Base<IAdUnitProvider<IRewardedAdResult>>();
    types.Add<LevelPlayBannerProvider>(space + "LevelPlayBannerProvider").Base<IAdUnitProvider<IBannerAdResult>>();
}

} // namespace Halvern::Advertisements
