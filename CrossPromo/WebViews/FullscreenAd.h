#pragma once

#include "CrossPromo/Ads/AdBase.h"

#include <string>
#include <vector>

namespace Halvern::CrossPromo {

struct AdData;

// How the plug-in knows a kind of full-screen ads.
struct FullscreenKind {
    AdUnit adUnit;
    const char* name;
    const char* pluginClass;
    const char* showMethod;
};

// A page over the whole game, which plays a film or shows several games.
class FullscreenAd : public AdBase, public ISplitAd {
public:
    FullscreenAd(const FullscreenKind& kind, const std::shared_ptr<AdData>& adData, const std::string& placement);

    void Show() override;
    using AdBase::Click;
    void Click(const std::string& appId, const std::vector<std::string>& clickEndpoints) override;
    using AdBase::Impress;
    // Every time.
    void Impress(const std::string& appId, const std::vector<std::string>& impressionEndpoints) override;
    // In the next frame; without a reward.
    void Hide() override { HideWithResult(false); }

protected:
    // Before Hidden is raised.
    virtual void OnHidden(bool /*grantReward*/) { }

private:
    friend class FullscreenAdController;
    void OnAdExecuted(bool success);
    void HideWithResult(bool grantReward);
    static Engine::Task<> FailWithoutAnswer(std::shared_ptr<FullscreenAd> ad);
    std::string Contents() const;

    const FullscreenKind& kind;
    std::string localHostAssetUrl;
    std::string localContentAssetUrl; // May be empty.
    bool hasAnswer = false;           // Of the plug-in, whether it has appeared.
};

class Interstitial final : public FullscreenAd {
public:
    static constexpr AdUnit Unit = AdUnit::Interstitial;
    static constexpr FullscreenKind Kind{
        Unit, "interstitial", "com.thornlake.crosspromotion.WebViewInterstitial", "ShowInterstitial"};

    Interstitial(const std::shared_ptr<AdData>& adData, const std::string& placement)
        : FullscreenAd(Kind, adData, placement)
    {
    }
};

// The plug-in decides whether the player has earned the reward.
class Rewarded final : public FullscreenAd {
public:
    static constexpr AdUnit Unit = AdUnit::Rewarded;
    static constexpr FullscreenKind Kind{
        Unit, "rewarded", "com.thornlake.crosspromotion.WebViewRewarded", "ShowRewarded"};

    Rewarded(const std::shared_ptr<AdData>& adData, const std::string& placement)
        : FullscreenAd(Kind, adData, placement)
    {
    }

    // False until the ad has been hidden.
    bool GrantReward() const { return grantReward; }
    // Right before Hidden.
    Engine::Event<bool>& HiddenWithResult() { return hiddenWithResult; }

private:
    void OnHidden(bool isEarned) override
    {
        grantReward = isEarned;
        hiddenWithResult.Raise(isEarned);
    }

    bool grantReward = false;
    Engine::Event<bool> hiddenWithResult;
};

} // namespace Halvern::CrossPromo
