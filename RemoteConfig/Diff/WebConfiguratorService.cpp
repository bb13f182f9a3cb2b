/*
 * Fetches the patch through the controller, keeps it in a file and applies it to the
 * configuration. Downloading and applying are separate steps, joined only in
 * DownloadAndApplyConfigDiff, so a listener of ConfigDiffDownloaded can apply a patch of its own
 * making instead. The file holds the last downloaded text, not what was applied.
 */
#include "RemoteConfig/Diff/WebConfiguratorService.h"

#include "Core/Configuration/ConfigTools.h"
#include "Core/Files/FileUtility.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Diff/DiffAnalytics.h"

namespace Halvern {
namespace WebConfigurator {

using Utility::TargetDirectory;
namespace FileUtility = Utility::FileUtility;

static constexpr const char* CacheFile = "WebConfiguratorDiffCache";

void WebConfiguratorService::DownloadConfigDiff(DiffCallback callback)
{
    configDiffController.DownloadConfigDiff(
        [this, callback = std::move(callback)](bool success, const std::string& configDiff) {
            if (success) {
                // Written before the event, since a listener may read the patch back through
                // GetLastDownloadedConfigDiff. If the write fails, the download still counts as a
                // success.
                if (!FileUtility::WriteTextFile(CacheFile, configDiff, TargetDirectory::PersistentDataPath))
                    Log::Error("The downloaded configuration diff could not be kept for the next start.");
                ConfigDiffDownloaded.Raise(configDiff);
            }
            if (callback)
                callback(success, configDiff);
        });
}

void WebConfiguratorService::DownloadAndApplyConfigDiff(std::function<void(bool success)> callback)
{
    DownloadConfigDiff([this, callback = std::move(callback)](bool success, const std::string& configDiff) {
        if (success)
            ApplyConfigDiff(configDiff);
        if (callback)
            callback(success);
    });
}

void WebConfiguratorService::ApplyConfigDiff(const std::string& configDiff)
{
    if (!configDiff.empty())
        ConfigTools::ApplyPatch(configDiff, true);
    SetUpConfigAnalytics();
    // Set before the event, so that a listener asking HasAppliedConfigDiff gets true. An empty
    // patch comes through here as well, which releases those who wait for one.
    hasAppliedConfigDiff = true;
    ConfigDiffApplied.Raise();
}

void WebConfiguratorService::SetUpConfigAnalytics()
{
    Analytics::AnalyticsHandler::SetUpConfigDiffAnalytics();
}

std::optional<std::string> WebConfiguratorService::GetLastDownloadedConfigDiff()
{
    return FileUtility::ReadTextFile(CacheFile, TargetDirectory::PersistentDataPath);
}

} // namespace WebConfigurator

void DescribeWebConfiguratorService(Engine::Types& types)
{
    // The mark places this service behind Firebase and consent in the order of initialization.
    types.Add<WebConfigurator::WebConfiguratorService>("Halvern.WebConfigurator.WebConfiguratorService")
        .Base<ICoreService>()
        .With(InitializeAfterServices<Firebase::IFirebaseService, Firebase::IFirebaseRemoteConfigService,
            Privacy::IConsentService>());
}

} // namespace Halvern
