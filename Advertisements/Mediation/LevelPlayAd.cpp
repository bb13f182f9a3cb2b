/*
 * Wraps one ad unit of the mediation library and keeps track of where its present advertisement
 * stands. The constructor ties the library's events to handlers that first bring flags and
 * expected revenue up to date and then raise the class's own events, so a listener such as
 * AdUnitManager already reads the new state. Load and Show only start things; the outcome arrives
 * through those events. A loaded interstitial or rewarded unit may also move the user to another
 * segment.
 */
#include "Advertisements/Mediation/LevelPlayAd.h"

#include "Advertisements/Mediation/LevelPlayConfigNode.h"
#include "Core/Logging/Log.h"

namespace Halvern::Advertisements::LevelPlay {

// The ad member is declared first and so is built from the parameter before that is moved into the
// field. In the body the plain name adUnitId means the emptied parameter, which is why the reward
// handler writes this->adUnitId.
LevelPlayAdBase::LevelPlayAdBase(AdFormat format, std::string adUnitId)
    : ad(format, adUnitId)
    , format(format)
    , adUnitId(std::move(adUnitId))
    , logPrefix(Format("[LevelPlayAd:{0}]", format))
{
    ad.Loaded.Subscribe(events, [this](const AdInfo& info) { HandleAdLoaded(info); });
    ad.LoadFailed.Subscribe(events, [this](const AdError& error) { HandleAdLoadFailed(error); });
    ad.Displayed.Subscribe(events, [this](const AdInfo& info) { HandleAdDisplayed(info); });
    ad.DisplayFailed.Subscribe(
        events, [this](const AdInfo& info, const AdError& error) { HandleAdDisplayFailed(info, error); });
    ad.Clicked.Subscribe(events, [this](const AdInfo& info) { OnAdClicked.Raise(info); });
    ad.Closed.Subscribe(events, [this](const AdInfo& info) {
        Log::InfoFormat("{0} Ad Closed {1}", logPrefix, info.adUnitId);
        OnAdClosed.Raise(info);
    });
    ad.InfoChanged.Subscribe(events, [this](const AdInfo& info) {
        // A missing revenue becomes 0, which ranks the unit below those with a known positive one
        // in HighestRevenueAd.
        expectedRevenue = info.revenue.value_or(0);
        OnAdInfoChanged.Raise(info);
    });
    ad.Rewarded.Subscribe(events, [this](const AdInfo& info, const AdReward& reward) {
        Log::InfoFormat("{0} REWARD ! amount = {1} x {2} revenue ({3} {4})", logPrefix, reward.amount,
            info.revenue.value_or(0), this->adUnitId, msCreated);
        OnAdRewarded.Raise(info, reward);
    });
}

void LevelPlayAdBase::Load()
{
    if (isLoading) {
        Log::InfoFormat("{0} id: '{1}' ad is already loading, ignoring Load ({2})", logPrefix, adUnitId, msCreated);
    } else {
        Log::InfoFormat("{0} id: '{1}' Start loading ad ({2})", logPrefix, adUnitId, msCreated);
        // Only a new load resets these flags; wasLoaded keeps its value until the answer comes.
        isFailed = false;
        isLoading = true;
        wasShown = false;
    }
    // In any case: the first load may never be answered, and the library refuses a second one by itself.
    ad.Load();
}

void LevelPlayAdBase::Show(const std::string& placement)
{
    Log::InfoFormat("{0} id: {1} Show placement {2} (after {3})", logPrefix, adUnitId, placement, msCreated);
    ad.Show(placement);
}

void LevelPlayAdBase::HandleAdLoaded(const AdInfo& info)
{
    SetDynamicSegment(info);
    isLoading = false;
    isFailed = false;
    wasLoaded = true;
    expectedRevenue = info.revenue.value_or(0);
    Log::InfoFormat(
        "{0} id: {1} Ad Loaded placement:{2} (after {3})", logPrefix, adUnitId, info.placementName, msCreated);
    OnAdLoaded.Raise(info);
}

void LevelPlayAdBase::HandleAdLoadFailed(const AdError& error)
{
    // The answer to a second load while one runs.
    if (error.errorMessage.find("already called") != std::string::npos) {
        Log::InfoFormat("{0} id: {1} Ad was already loading  (after {2})", logPrefix, adUnitId, msCreated);
        // The first load still runs, so isLoading stays true and nothing is raised; the manager
        // would otherwise take the unit for finished.
        return;
    }
    isLoading = false;
    isFailed = true;
    wasLoaded = false;
    Log::InfoFormat("{0} id: {1} Ad load failed {2} (after {3})", logPrefix, adUnitId, error.errorMessage, msCreated);
    OnAdLoadFailed.Raise(error);
}

void LevelPlayAdBase::HandleAdDisplayed(const AdInfo& info)
{
    wasShown = true;
    expectedRevenue = info.revenue.value_or(0);
    Log::InfoFormat("{0} id: {1} AdDisplayed {2} (after {3})", logPrefix, adUnitId, info.placementName, msCreated);
    OnAdDisplayed.Raise(info);
}

void LevelPlayAdBase::HandleAdDisplayFailed(const AdInfo& info, const AdError& error)
{
    wasShown = false;
    isFailed = true;
    // Raised before the reload, because Load sets isFailed back to false and listeners would miss
    // the failure.
    OnAdDisplayFailed.Raise(info, error);
    Log::ErrorFormat(
        "{0} id: {1} AdDisplayFailed {2} after {3}", logPrefix, info.adUnitId, error.errorMessage, msCreated);
    if (LevelPlayConfigNode::Current().adUnitManagerConfiguration.reloadAdsOnFailed) {
        Log::InfoFormat("{0} id: {1} Reloading on fail after {2}", logPrefix, adUnitId, msCreated);
        Load();
    }
}

void LevelPlayAdBase::SetDynamicSegment(const AdInfo& info) const
{
    const LevelPlayConfigNode& settings = LevelPlayConfigNode::Current();
    const bool isInterstitial = format == AdFormat::Interstitial && settings.interstitialDynamicSegmentation;
    const bool isRewarded = format == AdFormat::Rewarded && settings.rewardedDynamicSegmentation;
    // An interstitial without a revenue goes on with an eCPM of 0, while a rewarded unit without
    // one leaves the segment alone.
    if (!isInterstitial && !(isRewarded && info.revenue))
        return;
    // Revenue is that of one impression and eCPM that of a thousand: 0.0125 gives 12.5.
    const double ecpm = info.revenue.value_or(0) * 1000;
    Log::InfoFormat("{0} :: {1} :: eCPM => {2}", logPrefix, "SetDynamicSegment", ecpm);
    const DynamicSegment* segment = settings.FindSegment(ecpm);
    // With no matching segment, the one set before stays in force.
    if (!segment)
        return;
    // Set on the library, not on this unit, so the last loaded unit with a matching segment
    // decides.
    MediationSdk::Current().SetSegment(segment->segmentName);
    Log::InfoFormat("{0} :: {1} :: set new segment => {2}", logPrefix, "SetDynamicSegment", segment->segmentName);
}

void BannerWrapper::Show(const std::string& placement)
{
    // Banners call themselves ready at all times, so Show may come with nothing loaded. While a
    // load already runs, Load leaves the flags alone.
    Load();
    LevelPlayAdBase::Show(placement);
}

std::unique_ptr<LevelPlayAdBase> CreateAd(AdFormat format, std::string adUnitId)
{
    // Banners need their own class: a plain LevelPlayAdBase asks the library whether it is ready,
    // and before its first load the manager's Show could find nothing to choose.
    if (format == AdFormat::Banner)
        return std::make_unique<BannerWrapper>(std::move(adUnitId));
    return std::make_unique<LevelPlayAdBase>(format, std::move(adUnitId));
}

} // namespace Halvern::Advertisements::LevelPlay
