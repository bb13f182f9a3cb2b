/*
 * Decides by an address's scheme who opens it: web addresses and the game schemes of the
 * configuration go to the system, three store schemes go to the store plug-in, and the rest is
 * refused with a warning.
 */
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
    const std::string scheme = WebAddress::SchemeOf(address);
    const auto& gameSchemes = Core::Config().GetConfigNode<CrossPromoConfigNode>()->deeplinkSchemes;
    // Comes before the store schemes, so "market" would go to the system if the configuration
    // listed it.
    if (WebAddress::IsValid(address) || std::ranges::find(gameSchemes, scheme) != gameSchemes.end())
        return Engine::Application::OpenAddress(address, gameSchemes);
    constexpr std::array<std::string_view, 3> storeSchemes{"market", "amzn", "samsungapps"};
    if (std::ranges::find(storeSchemes, scheme) == storeSchemes.end()) {
        Log::WarningFormat("[CP] An ad may not open this address: {0}", address);
        return false;
    }
    // The true below tells that the address was handed over, not how the opening went.
    AndroidStore::OpenStoreDeeplink(vendorBundleId, address, false);
    return true;
}

} // namespace Halvern::CrossPromo
