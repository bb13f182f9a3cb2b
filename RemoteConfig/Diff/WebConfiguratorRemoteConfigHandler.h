#pragma once

#include "Core/Services/Interfaces/IRemoteConfigHandler.h"
#include "Engine/Base/Event.h"
#include "Engine/Base/Ref.h"

namespace Halvern::WebConfigurator {

// Applies the patch of the configuration service, once for each start. Handlers made while one of them is at work wait
// for its download instead of starting their own.
class WebConfiguratorRemoteConfigHandler : public IRemoteConfigHandler, public Engine::Tracked {
public:
    static bool IsLoadingRemoteConfig();
    static bool IsRemoteConfigLoaded(); // A download has succeeded.

    bool IsAwaitable() const override { return false; }
    void Initialize(std::function<void()> configDownloadedCallback) override;
    void Deinitialize(std::function<void()> callback) override;

private:
    void StartConfigDownloadOnCoreInitialization();
    void OnConfigDiffDownloaded(bool success, const std::string& configDiff);
    void FinishInitialization();

    Engine::Subscription coreInitialized;
};

} // namespace Halvern::WebConfigurator
