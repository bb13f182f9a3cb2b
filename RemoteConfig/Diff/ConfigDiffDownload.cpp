/*
 * Builds the request for a player's patch, posts it as JSON and judges the answer. The two public
 * overloads differ in how they name the build; both fill a payload and hand it to the private one,
 * which adds the player's seed and the experiment in force. A failed request comes back as a
 * ConfigDiff without success, with the reason as its content.
 */
#include "RemoteConfig/Diff/ConfigDiffDownload.h"

#include "Core/Configuration/Config.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Services/Core.h"
#include "Core/Text/TextUtility.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Web/Web.h"
#include "RemoteConfig/Diff/RemoteDiffConfigNode.h"

#include <random>

namespace Halvern::WebConfigurator {

using Engine::Preferences;

namespace {

// Not of the game's own randomness, which a player can repeat.
float PlayerSeed()
{
    constexpr const char* key = "playerSeed";
    // Made once and then kept, so a player sends the same seed in later runs.
    if (!Preferences::Has(key)) {
        constexpr int precision = 24; // Bits of a float.
        // 32 - 24 = 8 bits are shifted away. The other 24 fit a float exactly, so dividing by 2^24
        // gives 0 up to just below 1; 2^23, for example, gives 0.5. With all 32 bits the
        // conversion could round up to a full 1.
        Preferences::SetFloat(key, std::ldexp(float(std::random_device()() >> (32 - precision)), -precision));
    }
    return Preferences::GetFloat(key);
}

} // namespace

Engine::Task<ConfigDiff> ConfigDiffDownload::SendGetDiffRequest(
    std::string versionConfigUuid, WebRequestConfiguration config, bool hasConsent, Parameters parameters)
{
    auto payload = std::make_shared<Payload::GetDiffByVersionConfigRequestPayload>();
    payload->versionConfigUuid = std::move(versionConfigUuid);
    payload->hasConsent = hasConsent;
    payload->parameters = std::move(parameters);
    // This overload is no coroutine: its locals end at this return, so the called one takes
    // payload and address by value.
    return SendGetDiffRequest(payload, config.requestUrl + config.getDiffEndpoint, config.Timeout());
}

Engine::Task<ConfigDiff> ConfigDiffDownload::SendGetDiffRequest(WebRequestConfiguration config,
    std::string applicationId, std::string platformName, std::string applicationVersionName, bool hasConsent,
    Parameters parameters)
{
    const auto& platforms = Configuration::WebConfiguratorConfigNode::PlatformNamesMappings;
    const auto platform = platforms.find(platformName);
    if (platform == platforms.end()) {
        Log::ErrorFormat("Cannot download config diff. Platform '{0}' is not supported", platformName);
        co_return {false, "Unsupported platform"};
    }
    auto payload = std::make_shared<Payload::GetDiffByVersionNameRequestPayload>();
    payload->applicationId = std::move(applicationId);
    payload->platformId = platform->second;
    payload->version = std::move(applicationVersionName);
    payload->hasConsent = hasConsent;
    payload->parameters = std::move(parameters);
    co_return co_await SendGetDiffRequest(payload, config.requestUrl + config.getDiffByNameEndpoint, config.Timeout());
}

Engine::Task<ConfigDiff> ConfigDiffDownload::SendGetDiffRequest(
    std::shared_ptr<Payload::GetDiffRequestPayload> payload, std::string address, int timeout)
{
    const auto present = Core::Config().GetConfigNode<Configuration::RemoteDiffConfigNode>();
    payload->playerSeed = PlayerSeed();
    // Tells the service which patch and experiment the player has now.
    payload->experimentInfo = {.experimentUuid = present->experimentUuid, .experimentDiffUuid = present->diffUuid};
    // The body may have up to 4 << 20 = 4194304 bytes; the timeout is in milliseconds.
    const Engine::Web::Response response = co_await Engine::Web::Fetch({
        .address = address,
        .method = "POST",
        .headers = {{"Content-Type", "application/json"}},
        .body = Json::SerializeToString(*payload),
        .timeout = std::chrono::milliseconds(timeout),
        .largestBody = 4 << 20,
    });
    // An empty answer is a success as well, with no patch in it; any other text must pass IsPatch.
    const std::string text = Utility::TextUtility::Decode(response.body);
    // The page of a hotel's network comes as a success too, and must not take the place of the last patch.
    if (response.HasSucceeded() && (text.empty() || ConfigTools::IsPatch(text)))
        co_return {true, text};
    constexpr int longestQuote = 1000;
    const std::string problem = Format("Failure during fetching config from '{0}'. Error: '{1}'\nResponse: '{2}'",
        address, response.HasSucceeded() ? "This is no configuration patch." : response.error,
        Utility::TextUtility::Truncate(text, longestQuote));
    Log::Error(problem);
    co_return {false, problem};
}

} // namespace Halvern::WebConfigurator
