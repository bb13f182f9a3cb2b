#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <string>

namespace Halvern {
class ITlsdkConfigurationImporter;
}

namespace Halvern::Social {

struct FacebookConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "facebook";

    // From the application's page at the social network.
    std::string appId;
    std::string displayName;
    std::string clientToken;
    bool initializeAutomatically = true;
    bool cookie = true;                // By which a server can recognise the user.
    bool status = true;                // Begins with the login that the device remembers.
    bool xfbml = false;                // For a page in a browser.
    bool enableContentProvider = true; // For the build: needed for sharing.

    bool ImportConfigurationFromTlsdk(const ITlsdkConfigurationImporter& importer);
};

} // namespace Halvern::Social
