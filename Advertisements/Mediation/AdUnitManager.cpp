/*
 * Loads the ad units of one format side by side and answers to the provider as if they were one.
 * LoadAll starts the loads; each answer arrives in HandleAdLoaded or HandleAdLoadFailed, and the
 * load strategy decides when OnLoadFinished turns them into Ready or PrepareFailed. Show picks the
 * ready unit with the highest revenue and routes its events to the provider until the next show.
 * After a close that unit may load again, and the answer takes the same path.
 */
#include "Advertisements/Mediation/AdUnitManager.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Interfaces/Advertisements/AdState.h"

#include <algorithm>

namespace Halvern::Advertisements::LevelPlay {

AdUnitManager::AdUnitManager(AdFormat format, ILevelPlayProviderInternal& provider)
    : format(format)
    , provider(provider)
    , config(LevelPlayConfigNode::Current().adUnitManagerConfiguration)
    , logPrefix(Format("[LevelPlay:{0}]", format))
{
    for (const std::string& id : LevelPlayConfigNode::Current().GetAdUnitIds(format)) {
        // The vector holds pointers, so this reference stays valid while it grows.
        LevelPlayAdBase& ad = *ads.emplace_back(CreateAd(format, id));
        ad.OnAdLoaded.Subscribe(loads, [this](const AdInfo& info) { HandleAdLoaded(info); });
        ad.OnAdLoadFailed.Subscribe(loads, [this](const AdError& error) { HandleAdLoadFailed(error); });
    }
}

int AdUnitManager::ReadyCount() const
{
    return static_cast<int>(std::ranges::count_if(ads, [](const auto& ad) { return ad->IsReady(); }));
}

int AdUnitManager::LoadingCount() const
{
    return static_cast<int>(std::ranges::count_if(ads, [](const auto& ad) { return ad->IsLoading(); }));
}

LevelPlayAdBase* AdUnitManager::HighestRevenueAd() const
{
    LevelPlayAdBase* highest = nullptr;
    for (const auto& ad : ads) {
        // With revenues of 0.02, 0.05 and 0.05, all ready, the third is chosen. An unknown revenue
        // counts as 0, yet such a unit is still taken when it is the only ready one.
        if (ad->IsReady() && (!highest || ad->Revenue() >= highest->Revenue()))
            highest = ad.get();
    }
    return highest;
}

double AdUnitManager::ExpectedRevenue() const
{
    const LevelPlayAdBase* ad = HighestRevenueAd();
    return ad ? ad->Revenue() : 0;
}

void AdUnitManager::LoadAll()
{
    if (ads.front()->AdUnitId().empty()) {
        Log::ErrorFormat("{0} No AdUnit IDs defined. {1} is not going to work outside Editor", logPrefix, format);
        // No load has started at this point, so no later answer would tell the provider of the
        // failure.
        return provider.SetStateInternal(AdState::PrepareFailed);
    }
    Log::InfoFormat("{0} Starting LoadAll, resetting time tracker", logPrefix);
    DumpAdInfo("LoadAll");
    tracker = {};
    for (const auto& ad : ads) {
        // Units that are ready keep their advertisement unless the configuration wants fresh ones.
        if (config.reloadAdsDespiteReady || !ad->IsReady())
            ad->Load();
    }
}

void AdUnitManager::HandleAdLoaded(const AdInfo& info)
{
    Log::InfoFormat(
        "{0} Ad Ready! '{1}' after {2} strategy is {3}", logPrefix, info.adUnitId, tracker, config.loadStrategy);
    DumpAdInfo("HandleAdLoaded");
    // The unit that reports no longer counts, as it clears its loading flag before it raises the
    // event. With three units and a strategy other than ReadyWhenFirst, the count goes 2, 1, 0,
    // and only the last answer finishes the load.
    if (config.loadStrategy == AdLoadStrategy::ReadyWhenFirst || LoadingCount() == 0)
        OnLoadFinished();
}

void AdUnitManager::HandleAdLoadFailed(const AdError& error)
{
    const int loading = LoadingCount();
    Log::InfoFormat("{0} Ad '{1}' load failed code:{2} error:{3} after {4} other {5} ads still loading", logPrefix,
        error.adUnitId, error.errorCode, error.errorMessage, tracker, loading);
    // Under ReadyWhenFirst a failure finishes early only if some unit is ready; otherwise those
    // still loading may yet succeed, and PrepareFailed would come too soon.
    if (loading == 0 || (config.loadStrategy == AdLoadStrategy::ReadyWhenFirst && IsReady()))
        OnLoadFinished();
}

// Comes for each load that ends, also while an advertisement shows.
void AdUnitManager::OnLoadFinished()
{
    DumpAdInfo("OnLoadFinished");
    const AdState state = IsReady() ? AdState::Ready : AdState::PrepareFailed;
    // Later answers that lead to the state the provider already has are not reported again.
    if (provider.PresentState() != state)
        provider.SetStateInternal(state);
}

void AdUnitManager::Show(const std::string& placement)
{
    tracker = {};
    // Drops the listeners of the last show; a unit shown twice would otherwise report each event
    // twice.
    shows.Clear();
    DumpAdInfo("Show");
    // Comes before the choice of a unit, because a failure reported just below already needs the
    // result of this show.
    provider.BeginResult(placement);
    selectedAd = HighestRevenueAd();
    if (!selectedAd) {
        Log::InfoFormat("{0} Error trying to show: No ad was selected (none was ready?)", logPrefix);
        return provider.OnAdShowFailed(nullptr, nullptr);
    }
    // Subscribed before Show, so that an event raised during that call is not missed.
    ListenTo(*selectedAd);
    selectedAd->Show(placement);
}

void AdUnitManager::ListenTo(LevelPlayAdBase& ad)
{
    Log::InfoFormat("{0} Listening to events from selected ad '{1}' after {2}", logPrefix, ad.AdUnitId(), tracker);
    ad.OnAdDisplayed.Subscribe(shows, [this](const AdInfo& info) { provider.OnAdShown(info); });
    ad.OnAdClicked.Subscribe(shows, [this](const AdInfo& info) { provider.OnAdClicked(info); });
    ad.OnAdDisplayFailed.Subscribe(
        shows, [this](const AdInfo& info, const AdError& error) { provider.OnAdShowFailed(&info, &error); });
    ad.OnAdRewarded.Subscribe(
        shows, [this](const AdInfo& info, const AdReward& reward) { provider.OnAdRewarded(info, reward); });
    ad.OnAdClosed.Subscribe(shows, [this](const AdInfo& info) {
        // The provider hears of the close before the reload can change its state.
        provider.OnAdClosed(info);
        ReloadClosed(info);
    });
}

void AdUnitManager::ReloadClosed(const AdInfo& info)
{
    if (!config.reloadAdsOnClose)
        return;
    Log::InfoFormat("{0} Reloading ad on close {1}", logPrefix, info.adUnitId);
    // Set whenever this runs, since only the unit chosen in Show has the close handler.
    selectedAd->Load();
}

void AdUnitManager::DumpAdInfo(const char* message) const
{
    Log::Info([&] {
        std::string text = Format("{0} {1} AD INFO STATUS DUMP (multiline): {2}", logPrefix, format, message);
        for (std::size_t i = 0; i < ads.size(); i++) {
            LevelPlayAdBase& ad = *ads[i];
            text += Format("\n[{0}] Ready: {1} '{2}' {3}  {4} {5}", i, ad.IsReady(), ad.AdUnitId(),
                ad.IsLoading() ? "LOADING " : "not loading",
                ad.Revenue() > 0 ? Format("Revenue:{0}", ad.Revenue()) : "", ad.WasShown() ? "WAS SHOWN" : "");
        }
        return text;
    });
}

} // namespace Halvern::Advertisements::LevelPlay
