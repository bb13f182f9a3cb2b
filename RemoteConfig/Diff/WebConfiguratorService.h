#pragma once

#include "Core/Services/CoreService.h"
#include "RemoteConfig/Diff/ConfigDiffController.h"

#include <optional>
#include <string>

namespace Halvern::WebConfigurator {

// Fetches the patch that the configuration service has for this player, keeps the last one, and applies it.
class WebConfiguratorService final : public CoreService<> {
public:
    using DiffCallback = ConfigDiffController::Callback;

    Engine::Event<const std::string&> ConfigDiffDownloaded;
    Engine::Event<> ConfigDiffApplied;

    // Both join a download that is under way. The patch is there for the next start once the callback comes.
    void DownloadConfigDiff(DiffCallback callback);
    void DownloadAndApplyConfigDiff(std::function<void(bool success)> callback);
    // An empty patch changes nothing, but counts as applied.
    void ApplyConfigDiff(const std::string& configDiff);
    // Of any run; none before the first success.
    static std::optional<std::string> GetLastDownloadedConfigDiff();

    // Tells analytics again which patch is in force.
    static void SetUpConfigAnalytics();

    bool IsDownloadingConfigDiff() const { return configDiffController.IsDownloading(); }
    bool HasDownloadedConfigDiff() const { return configDiffController.IsDownloaded(); }
    bool HasAppliedConfigDiff() const { return hasAppliedConfigDiff; }

private:
    void Initialize() override { }
    void Deinitialize() override { configDiffController.Stop(); }

    ConfigDiffController configDiffController;
    bool hasAppliedConfigDiff = false;
};

} // namespace Halvern::WebConfigurator
