#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <map>
#include <string>
#include <vector>

namespace Halvern {

// How the locator starts.
struct ServicesFacadeConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "servicesFacade";

    bool initializeCoreAutomatically = true;
    std::string remoteConfigHandlerTypeName = "Halvern.Initialization.PluginsRemoteConfigHandler";
    // With a handler that can be awaited, the services start only after its answer.
    bool waitForRemoteConfig = false;
    bool loadRemoteConfigOnInitializationInEditor = true; // Kept, but not read: there is no editor.
    // Full names of services whose failure never ends the start.
    std::vector<std::string> ignoredInitializationFailureTypes;
    // Class names of the standard services by the last part of their ServiceTypeKey, which is what the locator reads.
    std::map<std::string, std::string> servicesConfig;
};

} // namespace Halvern
