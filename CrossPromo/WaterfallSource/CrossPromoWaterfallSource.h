#pragma once

#include "Core/Services/Interfaces/Consent.h"
#include "CrossPromo/Interface/IWaterfallsSource.h"
#include "CrossPromo/WaterfallSource/CrossPromoWaterfallSourceConfigNode.h"
#include "CrossPromo/WaterfallSource/MoreGamesWaterfallSource.h"
#include "CrossPromo/WaterfallSource/ServerRecords.h"
#include "Engine/Base/Event.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Halvern::CrossPromo {

// Asks the cross-promotion server for one queue at a time. The queue "default" and the page of more games wait until
// the user has decided about the advertising identifier, and are asked for anew whenever that changes.
class CrossPromoWaterfallSource final : public IWaterfallsSource,
                                        public IMoreGamesWaterfallSource,
                                        public Engine::TaskOwner {
public:
    bool IsInitialized() const override { return isInitialized; } // An answer has come.
    void Initialize(std::function<IAdUnitController&(AdUnit)> getAdController) override;
    void PrepareQueueByName(const std::string& queueName, bool cache) override;
    void Deinitialize() override;
    // Always an empty one: this platform wants none.
    Engine::Task<std::shared_ptr<IAdSignature>> GetSkAdNetworkSignatureAsync(
        std::string promotedAppId, AdUnit adUnit, std::uint16_t fidelityType) override;
    Engine::Task<std::optional<SelectorData>> GetPatternSelectorDataAsync(AdUnit adUnit, std::string queueName,
        Engine::Cancellation cancellation, std::optional<std::chrono::milliseconds> timeout) override;
    void AttachMoreGamesController(IMoreGamesController& controller) override;

private:
    void ProcessConsentStatus(Privacy::ConsentStatus status);
    Engine::Task<> GetIdfaAndRequestAds();
    void QueryServiceForAds();
    std::optional<CrossPromoWaterfallQuery> GetQuery(const std::string& queueName) const;
    Engine::Task<> QueryForAdUnitsQueue(CrossPromoWaterfallQuery query, bool cache);
    void ProcessQueueResponse(const std::string& queueName, const std::string& text);
    void ProcessResponse(
        const CrossPromoQueue& queue, AdUnit adUnit, const std::string& campaignId, const std::string& queueName);

    std::function<IAdUnitController&(AdUnit)> getAdController;
    std::shared_ptr<CrossPromoWaterfallSourceConfigNode> configNode; // None before the start and after the end.
    std::string appId;
    std::optional<Privacy::ConsentStatus> lastConsentStatus;
    Engine::Subscription consentChange;
    MoreGamesWaterfallSource moreGames;
    std::map<std::string, std::optional<CrossPromoWaterfallResponse>> lastResponses; // By queue.
    bool isInitialized = false;
};

} // namespace Halvern::CrossPromo
