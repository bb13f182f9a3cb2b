/*
 * Finds out which uploaded configuration belongs to the running build, and describes the settings
 * to the type system. SetVersionConfigUuid records an entry for a platform with the version it was
 * made for, and GetVersionConfigUuid hands its uuid out only while that version equals
 * ApplicationVersionName, which is the engine's version or a custom one.
 */
#include "RemoteConfig/Diff/WebConfiguratorConfigNode.h"

#include "Core/Application/Platform.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/JsonAnnotations.h"
#include "Engine/Application/Application.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Diff/RemoteDiffConfigNode.h"

#include <algorithm>

namespace Halvern {
namespace WebConfigurator::Configuration {

// One system can have several entries: Android, Amazon and Samsung each become a different android
// name. The transparent std::less<> lets a lookup take a string view or a literal without building
// a string.
const std::map<std::string, std::string, std::less<>> WebConfiguratorConfigNode::PlatformNamesMappings = {
    {"iOS", "ios"},
    {"macOS", "macos"},
    {"tvOS", "tvos"},
    {"Android", "android-gp"},
    {"Amazon", "android-amazon"},
    {"Samsung", "android-samsung"},
    {"SamsungTV", "samsung-tv"},
    {"Linux", "linux"},
    {"WindowsStandalone", "windows-standalone"},
    {"WSAPlayer", "wsa-player"},
    {"Editor", "vantor-editor"},
};

int WebRequestConfiguration::Timeout() const
{
    // Clamped before it is multiplied, so the product stays between 1000 and 60000 whatever the
    // setting holds: 0 gives 1000, 10 gives 10000 and 90 gives 60000.
    return 1000 * std::clamp(timeoutSeconds, 1, 60);
}

std::string WebConfiguratorConfigNode::PlatformName()
{
    // The platform's own name, not yet passed through PlatformNamesMappings.
    return std::string(Platform::CurrentPlatformName());
}

std::string WebConfiguratorConfigNode::ApplicationVersionName() const
{
    return useCustomVersionName ? customVersionName : Engine::Application::Version();
}

void WebConfiguratorConfigNode::SetApplicationVersionName(std::string value)
{
    // Kept even while custom names are off, so it takes effect once useCustomVersionName is turned
    // on.
    customVersionName = std::move(value);
    if (!useCustomVersionName)
        Log::WarningFormat("Setting version name, but the '{0}' is disabled, so this value will not be used. Enable "
                           "'{0}' manually.",
            "useCustomVersionName");
}

std::optional<std::string> WebConfiguratorConfigNode::GetVersionConfigUuid(const std::string& platformName) const
{
    const auto found = std::ranges::find(platformVersionConfigs, platformName, &PlatformVersionConfig::platformName);
    if (found == platformVersionConfigs.end()) {
        Log::WarningFormat("Version Config was not uploaded for platform '{0}'", platformName);
        return std::nullopt;
    }
    // The match is exact: an entry made for 1.2.0 gives nothing to a build named 1.2.1.
    if (found->versionName == ApplicationVersionName())
        return found->platformVersionConfigUuid;
    Log::WarningFormat("Version Config was uploaded for version '{0}', which is different from current version '{1}'",
        found->versionName, ApplicationVersionName());
    return std::nullopt;
}

void WebConfiguratorConfigNode::SetVersionConfigUuid(
    const std::string& platformName, const std::string& versionName, const std::string& versionConfigUuid)
{
    auto found = std::ranges::find(platformVersionConfigs, platformName, &PlatformVersionConfig::platformName);
    // insert returns the place of the new entry, which is needed because the old iterator is no
    // longer valid. A known platform is overwritten below, so this method adds no second entry for
    // it.
    if (found == platformVersionConfigs.end())
        found = platformVersionConfigs.insert(found, PlatformVersionConfig{.platformName = platformName});
    found->versionName = versionName;
    found->platformVersionConfigUuid = versionConfigUuid;
}

} // namespace WebConfigurator::Configuration

void DescribeWebConfiguratorConfigNode(Engine::Types& types)
{
    using namespace WebConfigurator::Configuration;
    types.Add<PlatformVersionConfig>("Halvern.WebConfigurator.Configuration.PlatformVersionConfig")
        .Field("platformName", &PlatformVersionConfig::platformName)
        .Field("versionName", &PlatformVersionConfig::versionName)
        .Field("platformVersionConfigUuid", &PlatformVersionConfig::platformVersionConfigUuid);
    // The three parts of the address carry JsonDisableRemoteChanges; timeoutSeconds does not, and
    // Timeout brings whatever it holds into range.
    types.Add<WebRequestConfiguration>("Halvern.WebConfigurator.Configuration.WebRequestConfiguration")
        .Field("requestUrl", &WebRequestConfiguration::requestUrl, JsonDisableRemoteChanges())
        .Field("getDiffEndpoint", &WebRequestConfiguration::getDiffEndpoint, JsonDisableRemoteChanges())
        .Field("getDiffByNameEndpoint", &WebRequestConfiguration::getDiffByNameEndpoint, JsonDisableRemoteChanges())
        .Field("timeoutSeconds", &WebRequestConfiguration::timeoutSeconds);
    using Node = WebConfiguratorConfigNode;
    types.Add<Node>("Halvern.WebConfigurator.Configuration.WebConfiguratorConfigNode")
        .Base<ConfigNode>()
        .With(GuardedPart(Node::ConfigKey))
        .Field("platformVersionConfigs", &Node::platformVersionConfigs)
        .Field("useCustomVersionName", &Node::useCustomVersionName)
        .Field("customVersionName", &Node::customVersionName)
        .Field("panelApplicationId", &Node::panelApplicationId)
        .Field("webRequestConfiguration", &Node::webRequestConfiguration)
        .Field("waitForConsentBeforeDiffDownload", &Node::waitForConsentBeforeDiffDownload)
        .Field("enableFirebaseFallback", &Node::enableFirebaseFallback);
    // Filled in by the server's patch, and described without the GuardedPart mark that the
    // settings above carry.
    types.Add<RemoteDiffConfigNode>("Halvern.WebConfigurator.Configuration.RemoteDiffConfigNode")
        .Base<ConfigNode>()
        .Field("experimentUuid", &RemoteDiffConfigNode::experimentUuid)
        .Field("experimentDiffShortId", &RemoteDiffConfigNode::experimentDiffShortId)
        .Field("diffUuid", &RemoteDiffConfigNode::diffUuid)
        .Field("groupName", &RemoteDiffConfigNode::groupName);
}

} // namespace Halvern
