/*
 * Supplies attribution with the short id of the experiment variant, read from the
 * RemoteDiffConfigNode that a patch fills in. The asynchronous way waits until a patch has been
 * applied and then ends in the same method as the timeout, which reads the configuration as it
 * stands.
 */
#include "RemoteConfig/Diff/WebConfiguratorAttributionAdditionalDataSource.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/ServicesFacadeConfigNode.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Diff/RemoteDiffConfigNode.h"
#include "RemoteConfig/Diff/WebConfiguratorService.h"

namespace Halvern {
namespace WebConfigurator {

using Attribution::AdditionalData;

bool WebConfiguratorAttributionAdditionalDataSource::Enabled() const
{
    const std::string handler = Core::Config().GetConfigNode<ServicesFacadeConfigNode>()->remoteConfigHandlerTypeName;
    // Only the end is compared, so a name with its namespace, such as
    // "Halvern.WebConfigurator.WebConfiguratorRemoteConfigHandler", matches too.
    return handler.ends_with("WebConfiguratorAndFirebaseRemoteConfigHandler")
        || handler.ends_with("WebConfiguratorRemoteConfigHandler");
}

Engine::Task<AdditionalData> WebConfiguratorAttributionAdditionalDataSource::GetAdditionalDataAsync()
{
    auto* service = Core::GetService<WebConfiguratorService>();
    if (!service)
        co_return {};
    // Asked first, because the event for a patch applied earlier has already passed. The
    // subscription stays in scope until the wait is over.
    if (!service->HasAppliedConfigDiff()) {
        const Engine::TaskSource<> applied;
        const auto subscription = service->ConfigDiffApplied.Subscribe([applied] { applied.Complete(); });
        co_await applied.Awaited();
    }
    co_return GetAdditionalDataAfterTimeout();
}

AdditionalData WebConfiguratorAttributionAdditionalDataSource::GetAdditionalDataAfterTimeout()
{
    const auto diff = Core::Config().GetConfigNode<Configuration::RemoteDiffConfigNode>();
    // Without an id there is no entry at all, not one with an empty value.
    if (diff->experimentDiffShortId.empty())
        return {};
    return {{"di", diff->experimentDiffShortId}};
}

} // namespace WebConfigurator

void DescribeWebConfiguratorAttributionAdditionalDataSource(Engine::Types& types)
{
    types
        .Add<WebConfigurator::WebConfiguratorAttributionAdditionalDataSource>(
            "Halvern.WebConfigurator.WebConfiguratorAttributionAdditionalDataSource")
        .Base<Attribution::IAttributionAdditionalDataSourceWithTimeout>();
}

} // namespace Halvern
