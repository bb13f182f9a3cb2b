#pragma once

#include "Engine/Base/Task.h"
#include "RemoteConfig/Diff/GetDiffRequestPayload.h"
#include "RemoteConfig/Diff/WebConfiguratorConfigNode.h"

#include <memory>
#include <string>

namespace Halvern::WebConfigurator {

struct ConfigDiff {
    bool success = false;
    std::string content; // The patch, or what went wrong.
};

// Asks the configuration service for a player's patch: by the build's identifier there, or, if it has none, by the
// names of the application, its platform and its version.
class ConfigDiffDownload {
public:
    using WebRequestConfiguration = Configuration::WebRequestConfiguration;
    using Parameters = std::shared_ptr<PropertyTree>;

    static Engine::Task<ConfigDiff> SendGetDiffRequest(
        std::string versionConfigUuid, WebRequestConfiguration config, bool hasConsent, Parameters parameters);
    static Engine::Task<ConfigDiff> SendGetDiffRequest(WebRequestConfiguration config, std::string applicationId,
        std::string platformName, std::string applicationVersionName, bool hasConsent, Parameters parameters);

private:
    static Engine::Task<ConfigDiff> SendGetDiffRequest(
        std::shared_ptr<Payload::GetDiffRequestPayload> payload, std::string address, int timeout);
};

} // namespace Halvern::WebConfigurator
