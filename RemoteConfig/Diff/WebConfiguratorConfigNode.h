#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::WebConfigurator::Configuration {

// By which the server knows the configuration of one build.
struct PlatformVersionConfig {
    std::string platformName; // "Android".
    std::string versionName;  // Of the application.
    std::string platformVersionConfigUuid;
};

struct WebRequestConfiguration {
    std::string requestUrl; // Ends with "/": the endpoints are written right behind it. Empty: there is no server.
    std::string getDiffEndpoint = "runtime/get-diff";
    std::string getDiffByNameEndpoint = "runtime/get-diff-by-name";
    int timeoutSeconds = 10; // 1 to 60.

    int Timeout() const; // Milliseconds.
};

// Where patches of the configuration are asked for, and when.
struct WebConfiguratorConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "ConfigServiceConfigNode";
    // What the server calls a platform.
    static const std::map<std::string, std::string, std::less<>> PlatformNamesMappings;

    std::vector<PlatformVersionConfig> platformVersionConfigs;
    bool useCustomVersionName = false;
    std::string customVersionName;
    std::string panelApplicationId; // By which the server knows the game.
    WebRequestConfiguration webRequestConfiguration;
    bool waitForConsentBeforeDiffDownload = true; // Until the user was asked, whatever the answer.
    bool enableFirebaseFallback = false;          // Only when a remote value allows it.

    static std::string PlatformName();
    std::string ApplicationVersionName() const;
    void SetApplicationVersionName(std::string value);
    // None, after a warning, when the server does not know this version on this platform.
    std::optional<std::string> GetVersionConfigUuid(const std::string& platformName) const;
    void SetVersionConfigUuid(
        const std::string& platformName, const std::string& versionName, const std::string& versionConfigUuid);
};

} // namespace Halvern::WebConfigurator::Configuration
