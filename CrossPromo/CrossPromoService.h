#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "CrossPromo/CrossPromoConfigNode.h"
#include "CrossPromo/Interface/IAdFilter.h"
#include "CrossPromo/Interface/IAdUnitController.h"
#include "CrossPromo/Interface/IClickTarget.h"
#include "CrossPromo/Interface/IImpressionTarget.h"
#include "CrossPromo/Interface/IWaterfallsSource.h"
#include "CrossPromo/Queues/AssetsDownloadManager.h"
#include "Engine/Base/Task.h"
#include "Engine/Objects/Routine.h"

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// Asks the publisher's server for creatives, keeps them in a queue for each ad unit and placement, hands them out as
// ads, and passes on who saw and clicked what. Without a connection it serves the queue "offline".
//
// Each class of ads names its unit, which GetAd and the like go by:
//
//     class Banner : public IAd { public: static constexpr AdUnit Unit = AdUnit::Banner; ... };
class CrossPromoService final : public CoreService<ICrossPromoService>,
                                public Engine::TaskOwner,
                                public Engine::Tracked {
public:
    CrossPromoService();
    ~CrossPromoService() override;

    // Asks for the queues, once. Comes with the start unless the configuration says otherwise.
    void PrepareQueues();

    bool IsAdAvailable(AdUnit adUnit) override;
    bool IsAdAvailable(AdUnit adUnit, const std::string& placement);
    template<class T>
    bool IsAdAvailable()
    {
        return IsAdAvailable(T::Unit);
    }
    template<class T>
    bool IsAdAvailable(const std::string& placement)
    {
        return IsAdAvailable(T::Unit, placement);
    }
    std::shared_ptr<IAd> GetAd(AdUnit adUnit) override;
    std::shared_ptr<IAd> GetAd(AdUnit adUnit, const std::string& placement);
    template<class T>
    std::shared_ptr<T> GetAd()
    {
        return std::dynamic_pointer_cast<T>(GetAd(T::Unit));
    }
    template<class T>
    std::shared_ptr<T> GetAd(const std::string& placement)
    {
        return std::dynamic_pointer_cast<T>(GetAd(T::Unit, placement));
    }
    // As many as asked for; none in the place of those that are missing.
    template<class T>
    std::vector<std::shared_ptr<T>> GetAdsInBulk(int count)
    {
        std::vector<std::shared_ptr<T>> ads(count);
        for (std::shared_ptr<T>& ad : ads)
            ad = GetAd<T>();
        return ads;
    }
    bool IsFullscreenAdCurrentlyDisplayed() const;

    // Throws std::out_of_range for a number that is no AdUnit, as does the next one.
    IAdUnitController& GetAdUnitController(AdUnit adUnit) const;
    // None while the service does not run.
    const AdUnitConfiguration* GetAdUnitConfiguration(AdUnit adUnit) const;

    // Does the device lack the promoted game?
    bool CanShowAd(const AdFilterArgs& arguments) const;
    bool CanShowAd(const AdData& data) const;
    bool IsAppOffline() const;

    // Asks anew; CachedAdvertisingId has the last answer, for as long as the user allows its use.
    Engine::Task<std::string> GetAdvertisingId();
    static constexpr const char* NoAdvertisingId = "00000000-0000-0000-0000-000000000000";
    std::string CachedAdvertisingId = NoAdvertisingId;
    // When the user takes his consent back. Calls that still wait go out without it.
    void ForgetAdvertisingId();
    const std::string& ForgottenAdvertisingId() const { return forgottenAdvertisingId; }

    Engine::Task<std::optional<SelectorData>> GetPatternSelectorDataAsync(AdUnit adUnit,
        Engine::Cancellation cancellation = {}, std::optional<std::chrono::milliseconds> timeout = {}) override;
    Engine::Task<std::optional<SelectorData>> GetPatternSelectorDataAsync(AdUnit adUnit, std::string queueName,
        Engine::Cancellation cancellation, std::optional<std::chrono::milliseconds> timeout = {});

    // These tell the server and return at once. With doAdvanceQueue, the ad's queue moves on first.
    void ExecuteImpression(AdUnit adUnit, std::shared_ptr<IAdInfo> info, bool doAdvanceQueue);
    void ExecuteImpression(
        std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> impressionEndpoints, bool processUrls = true);
    // True when the click led somewhere.
    Engine::Task<bool> ExecuteClickAsync(AdUnit adUnit, std::shared_ptr<IAdInfo> info);
    // On one game of a split ad.
    Engine::Task<bool> ExecuteClickAsync(
        AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo, std::string appId, std::vector<std::string> eventEndpoints);

    std::unique_ptr<IWaterfallsSource> WaterfallsSource;
    std::unique_ptr<IAdFilter> AdFilter; // May be none: then every game counts as missing.
    CrossPromo::AssetsDownloadManager& AssetsDownloadManager() { return assetsDownloadManager; }

private:
    void Initialize() override;
    void Deinitialize() override;

    template<class Execute>
    Engine::Task<> OfferImpression(const char* logTag, Execute execute);
    template<class Execute>
    Engine::Task<bool> OfferClick(Execute execute);
    // That of the offline queue while no server can be reached.
    std::string ServedPlacement(const std::string& placement) const;
    void StartRefreshLoop();
    void RefreshQueues();

    std::shared_ptr<CrossPromoConfigNode> configNode; // None while the service does not run.
    CrossPromo::AssetsDownloadManager assetsDownloadManager;
    std::array<std::unique_ptr<IAdUnitController>, 6> controllers;     // By AdUnit.
    std::vector<std::shared_ptr<IImpressionTarget>> impressionTargets; // These two by priority, the highest first.
    std::vector<std::shared_ptr<IClickTarget>> clickTargets;
    bool areQueuesPrepared = false;
    std::string forgottenAdvertisingId;
    Engine::RoutineHandle refreshLoop;
};

} // namespace Halvern::CrossPromo
