#pragma once

#include "Core/Services/Interfaces/IAttributionService.h"
#include "Engine/Objects/Component.h"

#include <string>

namespace Halvern::Attribution {

// What opened the game.
struct DeepLinkEventArgs {
    DeepLinkStatus status = DeepLinkStatus::Unspecified;
    std::string error; // TIMEOUT, NETWORK, HTTP_STATUS_CODE or UNEXPECTED.
    Parameters deepLink;
};

// Stands on the object to which the attribution plug-in sends its messages, and passes them on. Survives the scenes.
class AppsFlyerListener final : public Engine::Component {
public:
    static constexpr const char* ObjectName = "AppsFlyerListener";
    // The one of this world, made when there is none.
    static AppsFlyerListener& GetOrCreate();

    Engine::Event<const std::string&> ConversionDataSuccess; // JSON.
    Engine::Event<const std::string&> ConversionDataFail;
    Engine::Event<const std::string&> AppOpenAttribution;
    Engine::Event<const std::string&> AppOpenAttributionFailure;
    Engine::Event<const DeepLinkEventArgs&> DeepLinkReceived;

    // By these names the plug-in calls.
    void OnConversionDataSuccess(std::string conversionData) { ConversionDataSuccess.Raise(conversionData); }
    void OnConversionDataFail(std::string error) { ConversionDataFail.Raise(error); }
    void OnAppOpenAttribution(std::string attributionData) { AppOpenAttribution.Raise(attributionData); }
    void OnAppOpenAttributionFailure(std::string error) { AppOpenAttributionFailure.Raise(error); }
    // {"status": "FOUND", "deepLink": {...}}, or another status and an "error". Anything else is ignored.
    void OnDeepLinking(std::string response);
};

} // namespace Halvern::Attribution
