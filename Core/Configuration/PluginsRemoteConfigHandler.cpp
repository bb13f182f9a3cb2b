#include "Core/Configuration/PluginsRemoteConfigHandler.h"

#include "Core/Configuration/ConfigTools.h"
#include "Core/Serialization/JsonAnnotations.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IPluginsService.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Initialization {

void PluginsRemoteConfigHandler::Initialize(std::function<void()> configDownloadedCallback)
{
    coreDiffKey = ConfigTools::LoadConfig()->GetConfigNode<PluginsRemoteHandlerConfig>()->coreDiffKey;
    if (!coreDiffKey.empty())
        coreInitialized = Core::InitializationSucceeded().Subscribe([this] { OnCoreInitialized(); });
    if (configDownloadedCallback)
        configDownloadedCallback();
}

void PluginsRemoteConfigHandler::Deinitialize(std::function<void()> callback)
{
    coreInitialized.End();
    pluginsInitialized.End();
    newConfigDownloaded.End();
    if (callback)
        callback();
}

void PluginsRemoteConfigHandler::OnCoreInitialized()
{
    Plugins::IPluginsService* plugins = Core::Plugins();
    if (!plugins)
        return;
    if (plugins->IsInitialized())
        OnPluginsInitialized();
    else
        pluginsInitialized = plugins->Initialized().Subscribe([this] { OnPluginsInitialized(); });
}

void PluginsRemoteConfigHandler::OnPluginsInitialized()
{
    pluginsInitialized.End();
    TryPatch();
    newConfigDownloaded = Core::Plugins()->Config().NewConfigDownloaded().Subscribe([this] { TryPatch(); });
}

void PluginsRemoteConfigHandler::TryPatch() const
{
    const std::string patch = Core::Plugins()->Config().GetParameter(coreDiffKey).value_or("");
    if (!patch.empty())
        ConfigTools::ApplyPatch(patch, true);
}

} // namespace Initialization

void DescribeConfiguration(Engine::Types& types)
{
    using namespace Initialization;
    types.Add<ConfigNode>("Halvern.ConfigNode");
    types.Add<PluginsRemoteHandlerConfig>("Halvern.Initialization.PluginsRemoteHandlerConfig")
        .Base<ConfigNode>()
        .With(GuardedPart(PluginsRemoteHandlerConfig::ConfigKey))
        .Field("coreDiffKey", &PluginsRemoteHandlerConfig::coreDiffKey, JsonDisableRemoteChanges());
    types.Add<PluginsRemoteConfigHandler>("Halvern.Initialization.PluginsRemoteConfigHandler")
        .Base<IRemoteConfigHandler>();
}

} // namespace Halvern
