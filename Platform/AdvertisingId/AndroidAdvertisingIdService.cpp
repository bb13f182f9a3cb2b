/*
 * Hands the plug-in a listener through the bridge and turns its reply into an AdvertisingIdInfo
 * for the base class, which completes the open request. The callback is static and looks the
 * service up when the reply comes, so the listener holds no pointer to a service that may be gone
 * by then.
 */
#include "Platform/AdvertisingId/AndroidAdvertisingIdService.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Engine/Types/Types.h"
#include "Platform/Listener.h"

#include <string>

namespace Halvern {
namespace Privacy {

namespace Bridge = Engine::Bridge;

void AndroidAdvertisingIdService::FetchAdvertisingIdInfo()
{
    Log::Info("AndroidAdvertisingIdService::FetchAdvertisingIdInfo");
    const auto listener =
        MakeListener(NativeListenerInterfaceName, {{"AdvertisingIdInfoReceived", AdvertisingIdInfoReceived}});
    Bridge::Class(NativeClassName)->Call("fetchAdvertisingIdInfo", listener);
}

void AndroidAdvertisingIdService::AdvertisingIdInfoReceived(Bridge::Arguments arguments)
{
    // The reply is read by position: limit flag, identifier, error message.
    const bool isLimitAdTrackingEnabled = Bridge::ToBool(Bridge::Argument(arguments, 0));
    const std::string& id = Bridge::ToText(Bridge::Argument(arguments, 1));
    const std::string& errorMessage = Bridge::ToText(Bridge::Argument(arguments, 2));
    Log::InfoFormat("AndroidAdvertisingIdNativeProxy::AdvertisingIdInfoReceived isLimitAdTrackingEnabled: {0} id: {1} "
                    "errorMessage: {2}",
        isLimitAdTrackingEnabled, id.empty() ? "(none)" : "(known)", errorMessage);
    // The limit flag alone decides the status: true gives Denied, false gives Granted. The error
    // message travels beside it.
    if (auto* service = Core::GetService<AndroidAdvertisingIdService>())
        service->OnAdvertisingIdInfoReceived(
            {true, id, isLimitAdTrackingEnabled ? ConsentStatus::Denied : ConsentStatus::Granted, errorMessage});
}

} // namespace Privacy

void DescribeAndroidAdvertisingIdService(Engine::Types& types)
{
    using namespace Privacy;
    types.Add<AndroidAdvertisingIdService>("Halvern.Privacy.AndroidAdvertisingIdService").Base<IAdvertisingIdService>();
}

} // namespace Halvern
