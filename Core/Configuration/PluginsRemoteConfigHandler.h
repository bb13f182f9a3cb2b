#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Core/Services/Interfaces/IRemoteConfigHandler.h"
#include "Engine/Base/Event.h"

#include <functional>
#include <string>

namespace Halvern::Initialization {

struct PluginsRemoteHandlerConfig final : ConfigNode {
    static constexpr const char* ConfigKey = "PluginsRemoteHandlerConfig";

    // The parameter of the plug-ins that holds a patch; empty for none.
    std::string coreDiffKey = "CORE_CONFIG_DIFF";
};

// Takes patches from the plug-ins, once they are ready and whenever they have downloaded new parameters. Applies
// nothing without them.
class PluginsRemoteConfigHandler final : public IRemoteConfigHandler {
public:
    bool IsAwaitable() const override { return false; }
    void Initialize(std::function<void()> configDownloadedCallback) override;
    void Deinitialize(std::function<void()> callback) override;

private:
    void OnCoreInitialized();
    void OnPluginsInitialized();
    void TryPatch() const;

    std::string coreDiffKey;
    Engine::Subscription coreInitialized;
    Engine::Subscription pluginsInitialized;
    Engine::Subscription newConfigDownloaded;
};

} // namespace Halvern::Initialization
