#include "CrossPromo/Targets/OpenLink.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "CrossPromo/Android/AndroidStore.h"
#include "CrossPromo/CrossPromoConfigNode.h"
#include "CrossPromo/WaterfallSource/WebAddress.h"
#include "Engine/Application/Application.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace Halvern::CrossPromo {

bool OpenLink(const std::string& address, const std::string& vendorBundleId)
{
    if (address.empty())
        return false;
    if (WebAddress::IsValid(address))
        return Engine::Application::OpenAddress(address);
    constexpr std::array<std::string_view, 3> storeSchemes{"market", "amzn", "samsungapps"};
    const std::string scheme = WebAddress::SchemeOf(address);
    const auto& gameSchemes = Core::Config().GetConfigNode<CrossPromoConfigNode>()->deeplinkSchemes;
    if (std::ranges::find(storeSchemes, scheme) == storeSchemes.end()
        && std::ranges::find(gameSchemes, scheme) == gameSchemes.end()) {
        Log::WarningFormat("[CP] An ad may not open this address: {0}", address);
        return false;
    }
    AndroidStore::OpenStoreDeeplink(vendorBundleId, address, false);
    return true;
}

} // namespace Halvern::CrossPromo
