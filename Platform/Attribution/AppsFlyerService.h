/*
 * Offers attribution to callers of IAttributionService, who start the provider, send events, ad
 * revenue and a user id, and read back conversion and deep link data. Results can be had in two
 * ways: getters give the present status and data, and events tell subscribers when something
 * arrives. Private handlers take in consent changes, gathered additional data, conversion answers
 * and deep links. Flags and single subscriptions hold what has to be remembered between these
 * calls.
 */
#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Platform/Attribution/AppsFlyerAdditionalDataController.h"
#include "Platform/Attribution/AppsFlyerConfigNode.h"
#include "Platform/Attribution/AppsFlyerListener.h"

#include <memory>
#include <string>

namespace Halvern::Attribution {

// Starts the attribution plug-in once the user has been asked for consent, and passes everything on to it.
class AppsFlyerService final : public CoreService<IAttributionService> {
public:
    // Of the plug-in. Tables go to it as JSON.
    static constexpr const char* SdkClassName = "AppsFlyer";

    // Each accessor hands out the member itself by reference, so listeners subscribe to this
    // object's event, and the reference ends with the service.
    Engine::Event<const Parameters&>& ConversionDataReceived() override { return conversionDataReceived; }
    Engine::Event<const std::string&>& ConversionDataFailed() override { return conversionDataFailed; }
    Engine::Event<const Parameters&>& DeepLinkDataReceived() override { return deepLinkDataReceived; }
    Engine::Event<const std::string&>& DeepLinkDataFailed() override { return deepLinkDataFailed; }
    Engine::Event<>& AttributionProviderStarted() override { return attributionProviderStarted; }

    ConversionStatus ConversionDataStatus() const override;
    bool IsAttributionProviderStarted() const override;
    std::string UniqueDeviceId() const override;
    const Parameters& ConversionData() const override;
    DeepLinkStatus DeepLinkDataStatus() const override;
    const Parameters& DeepLinkData() const override;

    void StartAttributionProvider() override;
    void SetCustomUserId(const std::string& customUserId) override;
    void SendEvent(const std::string& eventName, const Parameters& parameters) override;
    void LogAdRevenue(const std::string& monetizationNetwork, AdRevenueMediation mediation, double revenue,
        const std::string& revenueCurrency, const Parameters& revenueParameters) override;
    void SetAdditionalData(const Parameters& additionalData) override;

private:
    void Initialize() override;
    void Deinitialize() override;

    // Static, so it has no service object to look at: the answer cannot depend on isStartWanted or
    // other members.
    static bool HasRequiredConsents();
    void OnConsentChanged(Privacy::ConsentType type);
    void OnAdditionalDataGathered(const Parameters& additionalData);
    void SetUserInviteAttribution();
    void SetUninstallToken();
    void OnConversionDataSuccess(const std::string& text);
    void OnConversionDataFail(const std::string& error);
    void OnDeepLink(const DeepLinkEventArgs& arguments);

    std::shared_ptr<AppsFlyerConfigNode> configNode;
    // Constructed with 3 together with the service, whereas configNode stays null until it is
    // assigned.
    AppsFlyerAdditionalDataController additionalDataController{3};
    bool hasCustomUserId = false;
    bool isStartWanted = false; // By a service that has started earlier.

    Engine::Event<const Parameters&> conversionDataReceived;
    Engine::Event<const std::string&> conversionDataFailed;
    Engine::Event<const Parameters&> deepLinkDataReceived;
    Engine::Event<const std::string&> deepLinkDataFailed;
    Engine::Event<> attributionProviderStarted;
    // Declared after the events and the controller. Members are destroyed in reverse order, so the
    // subscriptions go first, while those others are still whole.
    Engine::Subscriptions subscriptions;
    Engine::Subscription waitingForConsent;
    Engine::Subscription waitingForToken;
};

} // namespace Halvern::Attribution
