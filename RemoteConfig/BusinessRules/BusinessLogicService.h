/*
 * Declares the service that owns the ad trackers and the purchase tracker and offers both through
 * one interface. Ad impressions, clicks and conversion data end in two trackers that exist only
 * once Initialize has run. Purchase calls go straight to PurchaseTracking and don't depend on
 * that.
 */
#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/IBusinessLogicService.h"
#include "Engine/Base/Ref.h"
#include "RemoteConfig/BusinessRules/AdImpressionTracking.h"
#include "RemoteConfig/BusinessRules/BasicAnalyticsTracking.h"
#include "RemoteConfig/BusinessRules/PurchaseTracking.h"

#include <optional>

namespace Halvern::BusinessLogic {

// Listens to advertisements, attribution and remote values, and keeps the trackers up to date.
class BusinessLogicService final : public CoreService<IBusinessLogicService>, public Engine::Tracked {
public:
    // Off the main thread this returns before the impression has been counted.
    void TrackCustomAdImpression(const Advertisements::IAdImpressionInfo& info) override;
    // The revenue is in US dollars, the currency under which impressions are reported.
    void TrackBillboardImpression(const std::string& placement, double netRevenue) override;

    void TrackCustomPurchase(double revenue, const std::string& currency, const std::string& contentId) override
    {
        purchases.TrackCustomPurchase(revenue, currency, contentId);
    }
    bool HasMadePurchase() const override { return PurchaseTracking::HasMadePurchase(); }
    Engine::Event<>& PurchaseMade() override { return purchases.PurchaseMade; }
    void ClearPurchaseStatus() override { PurchaseTracking::ClearPurchaseStatus(); }

    // None until the service has started.
    AdImpressionTracking* ImpressionTracking() { return adImpressionTracking ? &*adImpressionTracking : nullptr; }
    // Points into the service itself, so it must not be kept longer than the service.
    BasicAnalyticsTracking* AnalyticsTracking() { return analyticsTracking ? &*analyticsTracking : nullptr; }

private:
    void Initialize() override;
    void Deinitialize() override;

    void FollowRemoteValues(Firebase::IFirebaseRemoteConfigService& remote);
    void FollowAttribution(Attribution::IAttributionService& attribution);
    void FollowAdvertisements(Advertisements::IAdvertisementsService& advertisements);
    // The callbacks keep a reference to the click subscription after this returns, so it has to be
    // a member and not a local.
    template<class T>
    void FollowFullscreenAds(Advertisements::IAdUnitController<T>* controller, const char* adType, const char* name,
        Engine::Subscription& click);
    void TrackClick(const Advertisements::IAdUnitControllerBase& controller, const char* name);
    void SetConfiguration();

    // Const, so copying it on another thread never meets a write.
    const Engine::Ref<BusinessLogicService> self{this}; // To be copied on any thread.
    // Both trackers need the configuration node and are therefore filled by Initialize, not by the
    // constructor.
    std::optional<AdImpressionTracking> adImpressionTracking;
    std::optional<BasicAnalyticsTracking> analyticsTracking;
    PurchaseTracking purchases;
    // Empty until a fetch succeeds; the trackers are then given null.
    std::optional<Firebase::RemoteValues> remoteConfig; // Of the last fetch.
    // Declared after the trackers its callbacks use, so it is destroyed before them.
    Engine::Subscriptions subscriptions;
    // While an advertisement shows, until its first click.
    Engine::Subscription interstitialClicked;
    // Kept apart from the interstitial's, so the end of one format doesn't cut off the clicks of
    // the other.
    Engine::Subscription rewardedClicked;
};

} // namespace Halvern::BusinessLogic
