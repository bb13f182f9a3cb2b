#pragma once

#include "RemoteConfig/Diff/ConfigDiffDownload.h"

#include <functional>
#include <vector>

namespace Halvern::WebConfigurator {

// One download at a time, for everyone who asks meanwhile. It begins when the user has been asked for consent, and when
// a remote value allows it, if the settings say so.
class ConfigDiffController : public Engine::TaskOwner {
public:
    using Callback = std::function<void(bool success, const std::string& content)>;

    ConfigDiffController();

    // The callback may be empty. Without the remote value's leave, or without an answer about it, the download fails.
    void DownloadConfigDiff(Callback callback);
    void Stop(); // For good. Who waits hears of a failure.
    bool IsDownloading() const { return isDownloading; }
    bool IsDownloaded() const { return isDownloaded; } // The last one has succeeded.

private:
    Engine::Task<> Download();
    Engine::Task<> WaitForConsent();
    static Engine::Task<bool> IsAllowedByRemoteValue();
    Engine::Task<ConfigDiff> SendGetDiffRequest() const;
    void FinishInitialization(const ConfigDiff& diff);

    bool isNewUser;
    bool isDownloading = false;
    bool isDownloaded = false;
    std::vector<Callback> downloadCallbacks;
};

} // namespace Halvern::WebConfigurator
