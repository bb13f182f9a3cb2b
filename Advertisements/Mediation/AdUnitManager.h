#pragma once

#include "Advertisements/Mediation/LevelPlayAd.h"
#include "Advertisements/Mediation/LevelPlayConfigNode.h"
#include "Core/Application/TimeTracker.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::Advertisements {
enum class AdState : std::int32_t;
}

namespace Halvern::Advertisements::LevelPlay {

// What the manager tells the provider that it belongs to.
class ILevelPlayProviderInternal {
public:
    virtual ~ILevelPlayProviderInternal() = default;

    virtual AdState PresentState() const = 0;
    virtual void SetStateInternal(AdState state) = 0;
    virtual void BeginResult(const std::string& placement) = 0; // Of a new show.
    virtual void OnAdShown(const AdInfo& info) = 0;
    virtual void OnAdClicked(const AdInfo& info) = 0;
    virtual void OnAdRewarded(const AdInfo& info, const AdReward& reward) = 0;
    virtual void OnAdClosed(const AdInfo& info) = 0;
    virtual void OnAdShowFailed(const AdInfo* info, const AdError* error) = 0; // None when there was nothing to show.
};

// The mediation's ad units of one format. Loads them side by side, and shows the one that brings the most.
class AdUnitManager {
public:
    // One for each identifier of the configuration.
    AdUnitManager(AdFormat format, ILevelPlayProviderInternal& provider);

    void LoadAll();
    void Show(const std::string& placement);

    const std::vector<std::unique_ptr<LevelPlayAdBase>>& Ads() const { return ads; }
    bool IsReady() const { return ReadyCount() > 0; }
    int ReadyCount() const;
    int LoadingCount() const;
    // Of the ready ones; the last of equal ones. None when none is ready.
    LevelPlayAdBase* HighestRevenueAd() const;
    double ExpectedRevenue() const;

private:
    void HandleAdLoaded(const AdInfo& info);
    void HandleAdLoadFailed(const AdError& error);
    void OnLoadFinished();
    void ListenTo(LevelPlayAdBase& ad);
    void ReloadClosed(const AdInfo& info);
    void DumpAdInfo(const char* message) const;

    AdFormat format;
    ILevelPlayProviderInternal& provider;
    AdUnitManagerConfiguration config;
    std::string logPrefix;
    std::vector<std::unique_ptr<LevelPlayAdBase>> ads;
    LevelPlayAdBase* selectedAd = nullptr; // Of the last show.
    Utility::TimeTracker tracker;          // Of the present load or show.
    Engine::Subscriptions loads;
    Engine::Subscriptions shows;
};

} // namespace Halvern::Advertisements::LevelPlay
