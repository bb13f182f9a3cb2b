#pragma once

#include "Core/Services/ICoreService.h"

#include <map>
#include <string>

namespace Halvern::Attribution {

// Values are texts, however they were sent ("true", "2.5").
using Parameters = std::map<std::string, std::string>;

enum class ConversionStatus { Unspecified = 0, Received = 1, Failed = 2 };
enum class DeepLinkStatus { Unspecified = 0, Found = 1, NotFound = 2, Error = 3 };
// Who chose the advertisement that brought the money.
enum class AdRevenueMediation { VantorLevelPlay = 0, AppLovinMax = 1, Custom = 2, Direct = 3, Other = 4 };

// Finds out which advertisement a player came from, and tells the company that does so what the player is worth. Main
// thread only.
class IAttributionService : public ICoreService {
public:
    virtual Engine::Event<const Parameters&>& ConversionDataReceived() = 0;
    virtual Engine::Event<const std::string&>& ConversionDataFailed() = 0;
    virtual Engine::Event<const Parameters&>& DeepLinkDataReceived() = 0;
    virtual Engine::Event<const std::string&>& DeepLinkDataFailed() = 0;
    virtual Engine::Event<>& AttributionProviderStarted() = 0;

    // Where the player came from.
    virtual ConversionStatus ConversionDataStatus() const = 0;
    virtual bool IsAttributionProviderStarted() const = 0;
    virtual std::string UniqueDeviceId() const = 0; // The provider's own identifier of this installation.
    virtual const Parameters& ConversionData() const = 0;
    // What the address asked for that opened the game.
    virtual DeepLinkStatus DeepLinkDataStatus() const = 0;
    virtual const Parameters& DeepLinkData() const = 0;

    // As soon as the user has been asked for consent. Happens by itself, unless the configuration says otherwise.
    virtual void StartAttributionProvider() = 0;
    virtual void SetCustomUserId(const std::string& customUserId) = 0;
    virtual void SendEvent(const std::string& eventName, const Parameters& parameters = {}) = 0;
    virtual void LogAdRevenue(const std::string& monetizationNetwork, AdRevenueMediation mediation, double revenue,
        const std::string& revenueCurrency, const Parameters& revenueParameters) = 0;
    // May come too late for the first report: derive from IAttributionAdditionalDataSource instead.
    virtual void SetAdditionalData(const Parameters& additionalData) = 0;
};

} // namespace Halvern::Attribution
