/*
 * Fetches the configuration patch once for all who ask at the same time. DownloadConfigDiff queues
 * the callback and starts Download if none runs; Download waits for consent, asks the remote value
 * if the settings want it, and sends the request. Success, refusal and exception all end in
 * FinishInitialization, which resets the state and answers the queue. Stop ends the running task
 * and then answers the queue with a failure.
 */
#include "RemoteConfig/Diff/ConfigDiffController.h"

#include "Core/Application/SystemLocaleProvider.h"
#include "Core/Configuration/Config.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Text/TextUtility.h"
#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"
#include "RemoteConfig/Diff/TesterModeController.h"
#include "RemoteConfig/Values/FindInUpperCase.h"
#include "RemoteConfig/Values/RemoteKeys.h"

#include <sys/utsname.h>

namespace Halvern::WebConfigurator {

using Configuration::WebConfiguratorConfigNode;
using Engine::Preferences;
using Privacy::ConsentType;

namespace {

std::shared_ptr<WebConfiguratorConfigNode> ConfigNode()
{
    return Core::Config().GetConfigNode<WebConfiguratorConfigNode>();
}

std::string LowerCase(const std::string& text)
{
    return Utility::TextUtility::ToCase(text, Utility::TextCaseFormat::LowerCase);
}

std::string SystemVersion()
{
    utsname system{};
    return uname(&system) == 0 ? Format("{0} {1}", system.sysname, system.release) : "";
}

// Typed as a JSON boolean, unlike "tester-mode", which is added as text.
std::shared_ptr<JsonProperty> Boolean(bool value)
{
    return std::make_shared<JsonProperty>(value ? "true" : "false", JsonObjectType::Boolean);
}

} // namespace

ConfigDiffController::ConfigDiffController()
{
    constexpr const char* key = "webConfiguratorNewUser";
    // Must be read before the key is set below. Only a controller that finds no key counts the
    // user as new, and it does so for as long as it lives.
    isNewUser = !Preferences::Has(key);
    Preferences::SetInt(key, 1);
}

void ConfigDiffController::DownloadConfigDiff(Callback callback)
{
    if (isDownloading)
        Log::Info("Web Configurator Remote Config Handler config download already in progress");
    // Queued before the start, so that a download that ends at once still answers it.
    if (callback)
        downloadCallbacks.push_back(std::move(callback));
    // exchange sets the flag and gives its old value: the first caller gets false and starts,
    // later ones only wait.
    if (!std::exchange(isDownloading, true))
        Download();
}

void ConfigDiffController::Stop()
{
    // Comes before the answer, so that the ended download cannot give another one.
    EndTasks();
    FinishInitialization({.content = "The services have stopped."});
}

Engine::Task<> ConfigDiffController::Download()
{
    // This refusal stands if the remote value says no; success is false by default.
    ConfigDiff diff{.content = "The remote values do not allow the download."};
    try {
        co_await WaitForConsent();
        if (!ConfigNode()->enableFirebaseFallback || co_await IsAllowedByRemoteValue())
            diff = co_await SendGetDiffRequest();
    } catch (...) { // Out of a service that was asked.
        diff.content = Exceptions::Current();
        Log::ErrorFormat("The configuration diff could not be asked for: {0}", diff.content);
    }
    Log::InfoFormat("Web Configurator Remote Config Handler get diff request result in success = '{0}'", diff.success);
    FinishInitialization(diff);
}

Engine::Task<> ConfigDiffController::WaitForConsent()
{
    auto* consents = Core::GetService<Privacy::IConsentService>();
    // Having been asked is enough, whatever the answer was. Without a consent service there is
    // nothing to wait for.
    if (!ConfigNode()->waitForConsentBeforeDiffDownload || !consents || consents->DidAskForConsent(ConsentType::Legal))
        co_return;
    Log::Info("Web Configurator Remote Config Handler waiting for consent");
    const Engine::TaskSource<> asked;
    // The subscription lives in the coroutine until the wait is over; dropped earlier, it would
    // leave the wait without an end. One change can name several consents, hence the bit test.
    const auto subscription = consents->ConsentChanged().Subscribe([asked](ConsentType type) {
        if ((type & ConsentType::Legal) != ConsentType::None)
            asked.Complete();
    });
    co_await asked.Awaited();
}

Engine::Task<bool> ConfigDiffController::IsAllowedByRemoteValue()
{
    Log::Info("Web Configurator Remote Config Handler waiting for firebase fallback");
    auto* remoteConfig = Core::GetService<Firebase::IFirebaseRemoteConfigService>();
    if (!remoteConfig) {
        Log::ErrorFormat("Firebase fallback is enabled, but implementation of '{0}' could not be found.",
            "IFirebaseRemoteConfigService");
        co_return false;
    }
    const auto values = co_await remoteConfig->FetchRemoteConfigAsync();
    if (!values)
        co_return false;
    const auto isEnabled = Firebase::FindInUpperCase(*values, RemoteKeys::AllowsPatchServer);
    // A missing value allows the download, a present one only as "TRUE". No service or no values
    // at all has meant a refusal above.
    co_return !isEnabled || isEnabled == "TRUE";
}

Engine::Task<ConfigDiff> ConfigDiffController::SendGetDiffRequest() const
{
    // Holding the node keeps web valid across the awaits below.
    const auto node = ConfigNode();
    const auto& web = node->webRequestConfiguration;
    if (web.requestUrl.empty() || web.getDiffEndpoint.empty()) {
        Log::Error("Cannot download remote config. Remote Config Service url is not set up. Check config.");
        // A failure with empty content: the reason stands only in the log.
        co_return {};
    }
    const std::string platformName = node->PlatformName();
    const std::string version = node->ApplicationVersionName();
    Log::InfoFormat("Web Configurator Remote Config Handler sending get diff request to '{0}' for platform '{1}' and "
                    "version '{2}'",
        web.requestUrl, platformName, version);

    const auto parameters = std::make_shared<PropertyTree>();
    parameters->AddProperty("tester-mode", TesterModeController::IsTesterModeEnabled() ? "true" : "false");
    const auto* consents = Core::GetService<Privacy::IConsentService>();
    const bool hasConsent = consents && consents->DidAskForConsent(ConsentType::Legal);
    // Details of the device and the user join the parameters only once the legal consent was asked
    // for; until then tester-mode is the only one.
    if (hasConsent) {
        parameters->AddProperty("os-version", SystemVersion());
        parameters->AddProperty("culture", LowerCase(SystemLocaleProvider::CultureInfo().TwoLetterISOLanguageName));
        parameters->AddProperty("country", LowerCase(SystemLocaleProvider::RegionInfo().TwoLetterISORegionName));
        parameters->AddProperty("new-user", Boolean(isNewUser));
    }

    if (const auto versionConfigUuid = node->GetVersionConfigUuid(platformName))
        co_return co_await ConfigDiffDownload::SendGetDiffRequest(*versionConfigUuid, web, hasConsent, parameters);
    Log::Warning("Using less efficient request for downloading diff. Make sure version config is correctly set up in "
                 "'ConfigServiceConfigNode' for current version and platform");
    co_return co_await ConfigDiffDownload::SendGetDiffRequest(
        web, node->panelApplicationId, platformName, version, hasConsent, parameters);
}

void ConfigDiffController::FinishInitialization(const ConfigDiff& diff)
{
    // The state is reset and the queue emptied before the first call. A callback may ask for
    // another download, which then starts and queues in a fresh list instead of changing the one
    // being walked.
    isDownloading = false;
    isDownloaded = diff.success;
    for (const Callback& callback : std::exchange(downloadCallbacks, {}))
        Engine::World::Guard(nullptr, "a callback of a download", [&] { callback(diff.success, diff.content); });
}

} // namespace Halvern::WebConfigurator
