/*
 * Stands in for the AppsFlyer plug-in under its class name. Most of its methods only write down
 * that they were called; starting it also sends the listener an organic conversion, and the
 * identifier it gives is kept in the preferences.
 */
#include "Core/Text/CryptographyUtility.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Platform/Attribution/AppsFlyerService.h"
#include "Platform/StandIns/WriteDown.h"

#include <string>

namespace Halvern {
namespace Attribution {
namespace {

namespace Bridge = Engine::Bridge;

// Every player has found the game by himself.
class AttributionStandIn final : public Bridge::Object {
public:
    AttributionStandIn()
        : Object(AppsFlyerService::SdkClassName, Methods())
    {
    }

private:
    static std::map<std::string, Method> Methods()
    {
        // These entries must be made first, because the steps below wrap some of them.
        auto methods = WriteDown("Attribution",
            {"initSDK", "subscribeForDeepLink", "setIsDebug", "enableTCFDataCollection", "setCustomerUserId",
                "setAdditionalData", "setAppInviteOneLinkID", "startSDK", "updateServerUninstallToken", "sendEvent",
                "logAdRevenue"});
        // Their arguments stay out of the log.
        for (const char* method : {"initSDK", "setCustomerUserId", "updateServerUninstallToken"})
            methods[method] = [writeDown = methods[method]](Bridge::Arguments) { return writeDown({}); };
        methods["getAppsFlyerId"] = [](Bridge::Arguments) -> Bridge::Value { return InstallationId(); };
        // The earlier handler is captured by value before the entry is overwritten, so the call is
        // still written down.
        methods["startSDK"] = [writeDown = methods["startSDK"]](Bridge::Arguments arguments) {
            Bridge::SendMessage(AppsFlyerService::SdkClassName, AppsFlyerListener::ObjectName,
                "OnConversionDataSuccess", R"({"af_status":"Organic"})");
            return writeDown(arguments);
        };
        return methods;
    }

    static std::string InstallationId()
    {
        constexpr const char* key = "attribution_installation_id";
        // Twenty random digits are made on the first call and read back afterwards, so the
        // installation keeps its identifier as long as the preferences last.
        if (!Engine::Preferences::Has(key))
            Engine::Preferences::SetText(key, Utility::CryptographyUtility::RandomText("0123456789", 20));
        return Engine::Preferences::GetText(key);
    }
};

} // namespace
} // namespace Attribution

void DescribeAttributionStandIn(Engine::Types& types)
{
    using namespace Attribution;
    types.Add<AttributionStandIn>(AppsFlyerService::SdkClassName).Base<Engine::Bridge::Object>();
}

} // namespace Halvern
