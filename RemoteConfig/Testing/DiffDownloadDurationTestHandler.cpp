#include "RemoteConfig/Testing/DiffDownloadDurationTestHandler.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/JsonPayload.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Diff/RemoteDiffConfigNode.h"
#include "RemoteConfig/Diff/WebConfiguratorConfigNode.h"
#include "RemoteConfig/Values/FindInUpperCase.h"
#include "RemoteConfig/Values/RemoteKeys.h"

namespace Halvern {
namespace WebConfigurator::Testing {

void DiffDownloadDurationTestHandler::TrySendDiffDownloadReport(std::string modificationTimeStampHeader)
{
    Follow(std::move(modificationTimeStampHeader));
}

Engine::Task<> DiffDownloadDurationTestHandler::Follow(std::string header)
{
    auto* remoteConfig = Core::GetService<Firebase::IFirebaseRemoteConfigService>();
    if (!remoteConfig)
        co_return;
    const auto values = co_await remoteConfig->FetchRemoteConfigAsync();
    if (!values || Firebase::FindInUpperCase(*values, RemoteKeys::SendsPatchDuration) != "TRUE")
        co_return;
    const auto diff = Core::Config().GetConfigNode<Configuration::RemoteDiffConfigNode>();
    updatedExternally = diff->UpdatedExternally.Subscribe([this, header] {
        updatedExternally.End();
        Send(header);
    });
}

void DiffDownloadDurationTestHandler::Send(const std::string& header)
{
    TimeDiffPayload payload;
    if (!ReadTime(header, payload.modificationTimeStamp))
        return;
    const auto node = Core::Config().GetConfigNode<Configuration::WebConfiguratorConfigNode>();
    const auto diff = Core::Config().GetConfigNode<Configuration::RemoteDiffConfigNode>();
    report.emplace(node->webRequestConfiguration.requestUrl + "test/upload-time-diff/" + diff->diffUuid,
        Web::JsonPayload::CreatePostFromObject(payload));
    Log::InfoFormat("Payload {0}", report->payload.payload);
    report->Send([this] { OnSent(); });
}

void DiffDownloadDurationTestHandler::OnSent()
{
    const Web::WebResponse& response = report->Response();
    if (response.code == 0)
        Log::Error("TIME DIFF Failed to get response from server");
    else if (!response.success)
        Log::ErrorFormat(
            "TIME DIFF Failure during fetching config from {0}.\nError: {1}", report->url, response.message);
    report.reset();
}

} // namespace WebConfigurator::Testing

void DescribeTimeDiffPayload(Engine::Types& types)
{
    using WebConfigurator::Testing::TimeDiffPayload;
    types.Add<TimeDiffPayload>("Halvern.WebConfigurator.Testing.TimeDiffPayload")
        .Field("modificationTimeStamp", &TimeDiffPayload::modificationTimeStamp);
}

} // namespace Halvern
