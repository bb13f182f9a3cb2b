#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <string>
#include <vector>

namespace Halvern {

// How the locator starts. The same part of the configuration names the implementations of the standard services, see
// ServiceTypeKey.
struct ServicesFacadeConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "servicesFacade";

    bool initializeCoreAutomatically = true;
    std::string remoteConfigHandlerTypeName = "Halvern.Initialization.PluginsRemoteConfigHandler";
    // With a handler that can be awaited, the services start only after its answer.
    bool waitForRemoteConfig = false;
    // Full names of services whose failure never ends the start.
    std::vector<std::string> ignoredInitializationFailureTypes;
};

} // namespace Halvern
