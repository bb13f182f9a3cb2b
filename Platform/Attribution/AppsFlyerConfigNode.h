#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Platform/Metadata/StoreVariants.h"

#include <string>

namespace Halvern::Attribution {

struct AppsFlyerConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "appsFlyer";

    std::string devKey; // Of the developer's account.
    bool startAutomatically = true;
    bool startRequiresCustomUserId = false;
    // Tells which player has invited another one; needs the identifier of the invitation's link, four characters.
    bool userInviteAttribution = false;
    std::string oneLinkId;
    bool debugMode = false;
    Metadata::Store storeVariant = Metadata::Store::invalid; // That the build is made for.

    bool IsValid() const override;
};

} // namespace Halvern::Attribution
