#pragma once

#include "Core/Advertisements/AdResultBase.h"
#include "Core/Advertisements/StateEventBase.h"
#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "CrossPromo/AdvertisementsProvider/MoreGamesAdUnit.h"
#include "CrossPromo/Interface/IAd.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::Advertisements::CrossPromoProvider {

// Serves an ad unit of the advertisements service with ads for the publisher's other games.
template<CrossPromo::AdUnit adUnit, class T, class Result>
class CrossPromoProviderBase : public StateEventBase<IAdUnitProvider<T>>,
                               public ICrossPromoProvider,
                               public Engine::TaskOwner {
public:
    void Initialize() override { }
    void Deinitialize() override { hasStopped = true; }

    // Waits as long as it takes when none is ready.
    void Prepare(const std::string& placement) override;
    void Show(const std::string& placement) override;
    bool IsReady() override;
    double ExpectedRevenue() override { return 0; }
    std::shared_ptr<T> CurrentResult() override;
    void AddTrackingParameter(const std::string& key, const std::string& value) override;
    bool IsOfflineFill() override;

protected:
    virtual void OnAdShownHandler();
    virtual void OnHiddenHandler();

    std::shared_ptr<CrossPromo::IAd> currentAd; // May be none.

private:
    void OnFailedToShowHandler();
    void OnClickedHandler();
    // The service's next one; false when it has none.
    bool TakeAd();
    Engine::Task<> WaitForAdReady();

    std::string currentPlacement;
    std::shared_ptr<Result> currentResult;                           // None until somebody asks for it.
    std::vector<std::pair<std::string, std::string>> trackingParams; // For the next show.
    std::optional<Engine::Task<>> waitTask;
    bool hasStopped = false;
    Engine::Subscriptions adEvents;
};

class CrossPromoInterstitialProvider final
    : public CrossPromoProviderBase<CrossPromo::AdUnit::Interstitial, IInterstitialAdResult, InterstitialAdResult> { };

class CrossPromoRewardedProvider final
    : public CrossPromoProviderBase<CrossPromo::AdUnit::Rewarded, IRewardedAdResult, RewardedAdResult> {
    void OnHiddenHandler() override;
};

class CrossPromoMoreGamesProvider final
    : public CrossPromoProviderBase<CrossPromo::AdUnit::MoreGames,
          CrossPromo::AdvertisementsProvider::IMoreGamesAdResult, CrossPromo::AdvertisementsProvider::MoreGamesResult> {
};

// Counts as showing from the start. One that is hidden before it appears hides as soon as it does.
class CrossPromoBannerProvider final
    : public CrossPromoProviderBase<CrossPromo::AdUnit::Banner, IBannerAdResult, BannerAdResult>,
      public IHideableAdProvider,
      public IDestroyableAdProvider {
public:
    void Deinitialize() override;
    void Show(const std::string& placement) override;
    void Hide() override;
    void Destroy() override;

private:
    void OnAdShownHandler() override;

    bool hasAppeared = false;
    bool hideRequested = false; // As soon as it appears.
};

} // namespace Halvern::Advertisements::CrossPromoProvider
