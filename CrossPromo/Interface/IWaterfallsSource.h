#pragma once

#include "CrossPromo/Interface/IAdUnitController.h"
#include "Engine/Base/Task.h"

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace Halvern::CrossPromo {

// The right to count an installation for an ad, on platforms that want it signed.
class IAdSignature {
public:
    virtual ~IAdSignature() = default;

    virtual const std::string& Signature() const = 0;
    virtual const std::string& Nonce() const = 0;
    virtual std::int64_t Timestamp() const = 0;
    virtual std::uint16_t CampaignId() const = 0;
    virtual const std::string& PromotedAppId() const = 0;
    virtual const std::string& PromotingAppId() const = 0;
};

// Supplies the queues. The service makes the one that its configuration names.
class IWaterfallsSource {
public:
    virtual ~IWaterfallsSource() = default;

    virtual bool IsInitialized() const = 0;
    // Entries go to SetWaterfallsData of their ad unit's controller.
    virtual void Initialize(std::function<IAdUnitController&(AdUnit)> getAdController) = 0;
    // With `cache`, the answer is kept for starts without a connection.
    virtual void PrepareQueueByName(const std::string& queueName, bool cache) = 0;
    virtual void Deinitialize() = 0;
    virtual Engine::Task<std::shared_ptr<IAdSignature>> GetSkAdNetworkSignatureAsync(
        std::string promotedAppId, AdUnit adUnit, std::uint16_t fidelityType) = 0;
    // Waits until the queue's answer is known; none when it gives up.
    virtual Engine::Task<std::optional<SelectorData>> GetPatternSelectorDataAsync(AdUnit adUnit, std::string queueName,
        Engine::Cancellation cancellation = {}, std::optional<std::chrono::milliseconds> timeout = {}) = 0;
};

// On a source that can also deliver the page of more games.
class IMoreGamesWaterfallSource {
public:
    virtual ~IMoreGamesWaterfallSource() = default;

    virtual void AttachMoreGamesController(IMoreGamesController& controller) = 0;
};

} // namespace Halvern::CrossPromo
