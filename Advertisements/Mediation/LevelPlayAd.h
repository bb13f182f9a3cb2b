#pragma once

#include "Advertisements/Mediation/StandIn/SdkAd.h"
#include "Core/Application/TimeTracker.h"

#include <memory>
#include <string>

namespace Halvern::Advertisements::LevelPlay {

// One of the mediation's ad units, with what is known of its present advertisement.
class LevelPlayAdBase {
public:
    LevelPlayAdBase(AdFormat format, std::string adUnitId);
    virtual ~LevelPlayAdBase() = default;

    const std::string& AdUnitId() const { return adUnitId; }
    virtual bool IsReady() { return ad.IsReady(); }
    bool IsLoading() const { return isLoading; }
    bool WasLoaded() const { return wasLoaded; }
    bool IsFailed() const { return isFailed; } // To load or to appear.
    bool WasShown() const { return wasShown; }
    double Revenue() const { return expectedRevenue; } // Of one impression, in US dollars; 0 when unknown.

    // May be called again while it loads.
    void Load();
    virtual void Show(const std::string& placement);

    Engine::Event<const AdInfo&> OnAdLoaded;
    Engine::Event<const AdError&> OnAdLoadFailed;
    Engine::Event<const AdInfo&> OnAdDisplayed;
    Engine::Event<const AdInfo&, const AdError&> OnAdDisplayFailed;
    Engine::Event<const AdInfo&> OnAdClicked;
    Engine::Event<const AdInfo&> OnAdClosed;
    Engine::Event<const AdInfo&> OnAdInfoChanged;
    Engine::Event<const AdInfo&, const AdReward&> OnAdRewarded; // It pays. Rewarded ones only.

protected:
    SdkAd ad;

private:
    void HandleAdLoaded(const AdInfo& info);
    void HandleAdLoadFailed(const AdError& error);
    void HandleAdDisplayed(const AdInfo& info);
    void HandleAdDisplayFailed(const AdInfo& info, const AdError& error);
    void SetDynamicSegment(const AdInfo& info) const;

    AdFormat format;
    std::string adUnitId;
    std::string logPrefix;
    Utility::TimeTracker msCreated;
    bool isLoading = false;
    bool wasLoaded = false;
    bool isFailed = false;
    bool wasShown = false;
    double expectedRevenue = 0;
    Engine::Subscriptions events;
};

class BannerWrapper final : public LevelPlayAdBase {
public:
    explicit BannerWrapper(std::string adUnitId)
        : LevelPlayAdBase(AdFormat::Banner, std::move(adUnitId))
    {
    }

    // Always: it loads when it shows.
    bool IsReady() override { return true; }
    void Show(const std::string& placement) override;
    void HideAd() { ad.Hide(); }
    void DestroyAd() { ad.Destroy(); } // A later show loads anew.

    Engine::Event<const AdInfo&>& OnAdExpanded() { return ad.Expanded; }
    Engine::Event<const AdInfo&>& OnAdCollapsed() { return ad.Collapsed; }
    Engine::Event<const AdInfo&>& OnAdLeftApplication() { return ad.LeftApplication; }
};

std::unique_ptr<LevelPlayAdBase> CreateAd(AdFormat format, std::string adUnitId);

} // namespace Halvern::Advertisements::LevelPlay
