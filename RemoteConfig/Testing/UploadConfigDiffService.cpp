#include "RemoteConfig/Testing/UploadConfigDiffService.h"

#include "Core/Configuration/Config.h"
#include "Core/Files/FileUtility.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Diff/WebConfiguratorConfigNode.h"
#include "RemoteConfig/Testing/UploadConfig.h"

namespace Halvern {
namespace WebConfigurator {

using Utility::TargetDirectory;
namespace FileUtility = Utility::FileUtility;

static constexpr const char* PatchFile = "lastPatch.json";

UploadConfigDiffService::UploadConfigDiffService() = default;
UploadConfigDiffService::~UploadConfigDiffService() = default;

void UploadConfigDiffService::Initialize()
{
    uploadConfig = std::make_unique<Testing::UploadConfig>();
    uploadConfig->Initialize();
}

std::string UploadConfigDiffService::GetTargetDiffPath()
{
    return FileUtility::GetGlobalPathToFile(PatchFile, TargetDirectory::PersistentDataPath);
}

void UploadConfigDiffService::SendRequestUploadConfigDiff()
{
    const auto node = Core::Config().GetConfigNode<Configuration::WebConfiguratorConfigNode>();
    const std::string uuid = node->GetVersionConfigUuid(node->PlatformName()).value_or("");
    if (uuid.empty())
        return Log::Warning("Version Config Uuid is null or empty. Please check ConfigServiceConfigNode.");
    auto patch = FileUtility::ReadBinaryFile(PatchFile, TargetDirectory::PersistentDataPath);
    if (!patch)
        return Log::WarningFormat("Resource \"{0}\" is read as null, please check if file exist.", GetTargetDiffPath());
    const auto& web = node->webRequestConfiguration;
    webRequest.emplace(web.requestUrl + "test/upload-config-diff/" + uuid,
        Web::WebRequestPayload{.payload = std::move(*patch), .contentType = "application/octet-stream"});
    webRequest->timeout = web.Timeout();
    webRequest->Send([this] { OnUploaded(); });
}

void UploadConfigDiffService::OnUploaded()
{
    const Web::WebResponse& response = webRequest->Response();
    if (response.code == 0)
        Log::Error("Failed to get response from server ( upload config ).");
    else if (!response.success)
        Log::ErrorFormat("Failure during uploading config from {0}.\nError: {1}", webRequest->url, response.message);
    webRequest.reset();
}

} // namespace WebConfigurator

void DescribeUploadConfigDiffService(Engine::Types& types)
{
    types.Add<WebConfigurator::UploadConfigDiffService>("Halvern.WebConfigurator.UploadConfigDiffService")
        .Base<ICoreService>()
        .With(InitializeAfterServices<Firebase::IFirebaseRemoteConfigService>());
}

} // namespace Halvern
