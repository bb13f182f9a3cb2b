#include "RemoteConfig/Testing/DiffDownloadDurationTestHandler.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Engine/Types/Types.h"
#include "Engine/Web/Web.h"
#include "RemoteConfig/Diff/RemoteDiffConfigNode.h"
#include "RemoteConfig/Diff/WebConfiguratorConfigNode.h"
#include "RemoteConfig/Values/FindInUpperCase.h"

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
    if (!values || Firebase::FindInUpperCase(*values, "SEND_TIME_DIFF") != "TRUE")
        co_return;
    const auto diff = Core::Config().GetConfigNode<Configuration::RemoteDiffConfigNode>();
    updatedExternally = diff->UpdatedExternally.Subscribe([this, header] {
        updatedExternally.End();
        Send(header);
    });
}

Engine::Task<> DiffDownloadDurationTestHandler::Send(std::string header)
{
    TimeDiffPayload payload;
    if (!ReadTime(header, payload.modificationTimeStamp))
        co_return;
    const std::string address =
        Core::Config().GetConfigNode<Configuration::WebConfiguratorConfigNode>()->webRequestConfiguration.requestUrl
        + "test/upload-time-diff/" + Core::Config().GetConfigNode<Configuration::RemoteDiffConfigNode>()->diffUuid;
    const std::string body = Json::SerializeToString(payload);
    Log::InfoFormat("Payload {0}", body);
    const Engine::Web::Response response = co_await Engine::Web::Fetch({.address = address,
        .method = "POST",
        .headers = {{"Content-Type", "application/json"}},
        .body = body,
        .timeout = std::chrono::seconds(10)});
    if (response.status == 0)
        Log::Error("TIME DIFF Failed to get response from server");
    else if (!response.HasSucceeded())
        Log::ErrorFormat("TIME DIFF Failure during fetching config from {0}.\nError: {1}", address, response.error);
}

} // namespace WebConfigurator::Testing

void DescribeTimeDiffPayload(Engine::Types& types)
{
    using WebConfigurator::Testing::TimeDiffPayload;
    types.Add<TimeDiffPayload>("Halvern.WebConfigurator.Testing.TimeDiffPayload")
        .Field("modificationTimeStamp", &TimeDiffPayload::modificationTimeStamp);
}

} // namespace Halvern
