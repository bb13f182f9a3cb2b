/*
 * Shares the handling of full-screen ads between interstitials and rewarded ones. The base class
 * looks after queues, events and the ads still alive, and leaves to MakeAd the one thing that
 * depends on the type; FullscreenAdControllerOf fills that in from its template argument.
 */
#pragma once

#include "CrossPromo/Queues/AdUnitControllerBase.h"
#include "CrossPromo/WebViews/FullscreenAd.h"
#include "CrossPromo/WebViews/WebView.h"

#include <map>

namespace Halvern::CrossPromo {

// Makes full-screen ads and keeps them until the plug-in has hidden them.
class FullscreenAdController : public AdUnitControllerBase, public IFullscreenAdController, public IWebViewController {
public:
    FullscreenAdController(CrossPromoService& service, const FullscreenKind& kind)
        : AdUnitControllerBase(service, kind.adUnit, {.page = true, .video = false})
        , kind(kind)
    {
    }

    // activeAds is left as it is, so late events for those ads still find them.
    void Deinitialize() override { displayedAd.clear(); }
    std::shared_ptr<IAd> GetAdForPlacement(const std::string& placement) override;
    bool IsCurrentlyDisplayingFullscreenAd() const override { return !displayedAd.empty(); }
    void HandleAdEvent(const std::string& adId, const std::string& eventId, const std::string& data) override;

private:
    // Must not return null, since GetAdForPlacement uses the result at once.
    virtual std::shared_ptr<FullscreenAd> MakeAd(
        const std::shared_ptr<AdData>& adData, const std::string& placement) const = 0;
    // None, after a warning, for an ad that has gone.
    std::shared_ptr<FullscreenAd> FindAd(const std::string& adId, const char* eventName) const;
    void OnAdClicked(const std::string& adId, const std::string& rawData);
    void OnAdHidden(const std::string& adId, bool grantReward);
    void OnAdImpress(const std::string& adId, const std::string& rawData);
    void OnAdExecuted(const std::string& adId, bool success);

    // A reference, so the kind must outlive the controller; Ad::Kind does, being static.
    const FullscreenKind& kind;
    std::string displayedAd;                                        // Its id.
    std::map<std::string, std::shared_ptr<FullscreenAd>> activeAds; // By id.
};

// Ad must derive from FullscreenAd, have a static Kind and take ad data and placement in its
// constructor. A new kind of full-screen ad needs no controller code beyond that.
template<class Ad>
class FullscreenAdControllerOf final : public FullscreenAdController {
public:
    explicit FullscreenAdControllerOf(CrossPromoService& service)
        : FullscreenAdController(service, Ad::Kind)
    {
    }

private:
    std::shared_ptr<FullscreenAd> MakeAd(
        const std::shared_ptr<AdData>& adData, const std::string& placement) const override
    {
        return std::make_shared<Ad>(adData, placement);
    }
};

using InterstitialController = FullscreenAdControllerOf<Interstitial>;
using RewardedController = FullscreenAdControllerOf<Rewarded>;

} // namespace Halvern::CrossPromo
