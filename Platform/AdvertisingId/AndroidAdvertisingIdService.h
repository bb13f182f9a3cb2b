#pragma once

#include "Engine/Bridge/Bridge.h"
#include "Platform/AdvertisingId/AdvertisingIdService.h"

namespace Halvern::Privacy {

// Asks the phone's plug-in, which answers on a thread of its own.
class AndroidAdvertisingIdService final : public AdvertisingIdService {
public:
    static constexpr const char* NativeClassName = "com.halvern.gaid.GoogleAdvertisingId";
    static constexpr const char* NativeListenerInterfaceName = "com.halvern.gaid.vantorproxy.VantorProxyListener";

private:
    void FetchAdvertisingIdInfo() override;
    static void AdvertisingIdInfoReceived(Engine::Bridge::Arguments arguments);
};

} // namespace Halvern::Privacy
