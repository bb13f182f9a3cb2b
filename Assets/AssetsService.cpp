#include "Assets/AssetsService.h"

#include "Assets/Cache/AssetsUtility.h"
#include "Assets/Cache/Cache.h"
#include "Core/Application/Application.h"
#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Application/Application.h"

#include <stdexcept>

namespace Halvern::Assets {

using namespace AssetsUtility;

void AssetsService::Initialize()
{
    configuration = Core::Config().GetConfigNode<AssetsConfigNode>();
    ClearCache();
}

void AssetsService::Deinitialize()
{
    defaultVariants.clear();
    for (const auto& [path, held] : std::exchange(downloadRequests, {})) {
        if (const auto request = held.lock(); request && request->State() == AssetRequestState::Downloading)
            request->CancelDownload();
    }
    loader.Stop();
    configuration = std::make_shared<AssetsConfigNode>();
}

void AssetsService::ClearCache() const
{
    auto undefined = Cache::GetFilesInDirectory(ResourcesFolder);
    for (const AssetsResource& resource : configuration->resources) {
        for (const AssetsResourceVariant& variant : resource.GetVariants()) {
            try {
                std::erase(undefined, GetVariantCachePath(resource, variant));
                if (!variant.serverRelativePath.empty())
                    std::erase(undefined, GetFilePathInCache(variant.serverRelativePath));
            } catch (const std::invalid_argument& problem) {
                Log::ErrorFormat("Resource \"{0}\" cannot be used. {1}", resource.identifier, problem.what());
            }
        }
    }
    // Elsewhere they may be the player's own.
    if (!Engine::Application::OwnsFolder(Vantor::Application::PersistentDataPath()))
        return;
    for (const std::string& path : undefined) {
        Log::InfoFormat("Removed undefined assets resource from the cache: {0}", path);
        Cache::DeleteFile(path, Cache::EmptyParents::Delete);
    }

    const std::chrono::duration<double, std::chrono::days::period> retention(
        configuration->temporaryResourcesRetention);
    for (const std::string& path : Cache::GetFilesInDirectory(TemporaryFolder)) {
        if (std::chrono::system_clock::now() - Cache::GetLastAccessTimeToFile(path) <= retention)
            continue;
        Log::InfoFormat("Removed unused assets temporary file from the cache: {0}", path);
        Cache::DeleteFile(path, Cache::EmptyParents::Keep);
    }
    for (const char* folder : {ResourcesFolder, TemporaryFolder})
        Cache::DeleteStrayFiles(folder, retention);
}

AssetsService::Choice AssetsService::Choose(const ResourceId& id) const
{
    const AssetsResource& resource = configuration->FindResource(id.resourceIdentifier);
    const AssetsResourceVariant& variant =
        id.variantIdentifier ? resource.GetVariant(*id.variantIdentifier) : resource.GetVariant(defaultVariants);
    const std::string suffix = variant.identifier.empty() ? "" : Format(" variant \"{0}\"", variant.identifier);
    return {variant, GetVariantCachePath(resource, variant), Format("\"{0}\"{1}", resource.identifier, suffix)};
}

WantedFile AssetsService::FileOf(const Choice& choice) const
{
    const AssetsResourceVariant& variant = choice.variant;
    return {CombineUri(configuration->GetServerConfig(variant).url, variant.serverRelativePath), choice.cachePath,
        variant.requiredVersion, configuration->timeout, configuration->largestDownload};
}

WantedFile AssetsService::TemporaryFile(const std::string& url, std::uint32_t version) const
{
    return {url, GetTemporaryCachePathForUrl(url), version, configuration->timeout, configuration->largestDownload};
}

bool AssetsService::FindInCache(const Choice& choice)
{
    const AssetsResourceVariant& variant = choice.variant;
    const std::string earlier =
        variant.serverRelativePath.empty() ? choice.cachePath : GetFilePathInCache(variant.serverRelativePath);
    if (choice.cachePath.starts_with(earlier + '/') && Cache::FindFile(earlier) == earlier) {
        Cache::DeleteFile(earlier, Cache::EmptyParents::Keep); // It lies where the new path needs a folder.
    } else if (earlier != choice.cachePath && Cache::IsCachedVersionUpToDate(earlier, variant.requiredVersion)) {
        Log::InfoFormat("Moving resource {0} to the new path...", choice.name);
        Cache::MoveFile(earlier, choice.cachePath);
    }
    return Cache::IsCachedVersionUpToDate(choice.cachePath, variant.requiredVersion);
}

void AssetsService::BeginDownload(const Choice& choice, std::shared_ptr<IAssetRequest> request)
{
    Log::InfoFormat("Downloading resource {0} from remote server...", choice.name);
    downloadRequests[choice.cachePath] = std::move(request);
}

void AssetsService::DownloadResource(const ResourceId& id, DownloadCallbacks callbacks)
{
    const Choice choice = Choose(id);
    const WantedFile file = FileOf(choice);
    if (choice.variant.IsPackagedCopyUpToDate() || FindInCache(choice))
        return AssetFileDownloadRequest::Answer(file, callbacks, AssetsRequestStatusCode::Success);
    if (IsDownloadingResource(id)) {
        constexpr auto busy = AssetsRequestStatusCode::AlreadyDownloading;
        return AssetFileDownloadRequest::Answer(file, callbacks, busy, std::string(GetMessage(busy)));
    }
    const auto request = std::make_shared<AssetRequest<>>();
    callbacks.succeeded = [request, next = callbacks.succeeded](IAssetFileDownloadRequest& download) {
        request->Succeed();
        if (next)
            next(download);
    };
    BeginDownload(choice, request);
    loader.Download(request, file, std::move(callbacks));
}

std::shared_ptr<IAssetRequest> AssetsService::GetCurrentDownloadRequest(const ResourceId& id) const
{
    const auto found = downloadRequests.find(Choose(id).cachePath);
    const auto request = found == downloadRequests.end() ? nullptr : found->second.lock();
    return request && request->State() == AssetRequestState::Downloading ? request : nullptr;
}

void AssetsService::CancelDownload(const ResourceId& id)
{
    if (const auto request = GetCurrentDownloadRequest(id))
        return request->CancelDownload();
    Log::WarningFormat("There is no asset download request being active for the resource: {0}{1}.",
        id.resourceIdentifier, id.variantIdentifier ? " with variant " + *id.variantIdentifier : "");
}

bool AssetsService::IsResourceUpToDate(const ResourceId& id) const
{
    const Choice choice = Choose(id);
    return choice.variant.IsPackagedCopyUpToDate()
        || Cache::IsCachedVersionUpToDate(choice.cachePath, choice.variant.requiredVersion);
}

void AssetsService::DeleteCachedResource(const ResourceId& id)
{
    Cache::DeleteFile(Choose(id).cachePath, Cache::EmptyParents::Delete);
}

std::string AssetsService::GetCachedResourcePath(const ResourceId& id) const
{
    return ResourceFile::Cached(Choose(id).cachePath).path;
}

void AssetsService::DownloadTemporaryResource(
    const std::string& url, std::uint32_t resourceVersion, DownloadCallbacks callbacks)
{
    if (url.empty()) {
        Log::ErrorFormat("Invalid url `{0}`.", url);
        return AssetFileDownloadRequest::Answer(
            {}, callbacks, AssetsRequestStatusCode::UnknownError, "Request failed during processing.");
    }
    const WantedFile file = TemporaryFile(url, resourceVersion);
    if (IsTemporaryResourceUpToDate(url, resourceVersion))
        return AssetFileDownloadRequest::Answer(file, callbacks, AssetsRequestStatusCode::Success);
    Log::InfoFormat("Downloading resource \"{0}\" from remote server...", url);
    loader.Download(file, std::move(callbacks));
}

bool AssetsService::IsTemporaryResourceUpToDate(const std::string& url, std::uint32_t resourceVersion) const
{
    return Cache::GetCachedFilePathForUrl(url, resourceVersion).has_value();
}

void AssetsService::DeleteTemporaryResource(const std::string& url)
{
    Cache::DeleteFile(GetTemporaryCachePathForUrl(url), Cache::EmptyParents::Delete);
}

std::optional<std::string> AssetsService::GetCachedTemporaryResourcePath(const std::string& url) const
{
    const auto file = Cache::FindFile(GetTemporaryCachePathForUrl(url));
    return file ? std::optional(Cache::GetAbsolutePath(*file)) : std::nullopt;
}

template<class Request>
void AssetsService::LoadResource(const std::shared_ptr<Request>& request, const ResourceId& id)
{
    const Choice choice = Choose(id);
    if (choice.variant.IsPackagedCopyUpToDate()) {
        if (choice.variant.versionInStreamingAssets > choice.variant.requiredVersion)
            Log::WarningFormat("Resource {0} version in streaming assets is higher than required. It can cause "
                               "unexpected error in future updates.",
                choice.name);
        Log::InfoFormat("Loading resource {0} from streaming assets...", choice.name);
        return loader.LoadResourceFromFile(request, ResourceFile::Packaged(choice.variant.streamingAssetsPath));
    }
    if (FindInCache(choice)) {
        Log::InfoFormat("Loading resource {0} from local cache...", choice.name);
        return loader.LoadResourceFromFile(request, ResourceFile::Cached(choice.cachePath));
    }
    if (IsDownloadingResource(id))
        return request->Fail(AssetsRequestStatusCode::AlreadyDownloading,
            "Another request is already downloading the resource variant. Check if any request is downloading the "
            "variant before starting the download. ");
    const WantedFile file = FileOf(choice);
    BeginDownload(choice, request);
    loader.DownloadResourceFromRemoteAndLoad(request, file);
}

template<class Request>
void AssetsService::LoadTemporaryResource(
    const std::shared_ptr<Request>& request, const std::string& url, std::uint32_t version)
{
    const WantedFile file = TemporaryFile(url, version);
    if (const auto path = Cache::GetCachedFilePathForUrl(url, version)) {
        Log::InfoFormat("Will load resource '{0}' from local cache under path '{1}'.", url, *path);
        return loader.LoadResourceFromFile(request, ResourceFile::Cached(file.basePath));
    }
    Log::InfoFormat("Will download resource '{0}' from remote server.", url);
    loader.DownloadResourceFromRemoteAndLoad(request, file);
}

std::shared_ptr<ITextureRequest> AssetsService::LoadTexture(
    const ResourceId& id, LoadCallbacks<ITextureRequest> callbacks)
{
    const auto request = std::make_shared<TextureRequest>(std::move(callbacks));
    LoadResource(request, id);
    return request;
}

std::shared_ptr<ITextureRequest> AssetsService::LoadTemporaryTexture(const std::string& url,
    std::uint32_t resourceVersion, LoadCallbacks<ITextureRequest> callbacks, TextureLoadArgs arguments)
{
    const auto request = std::make_shared<TextureRequest>(std::move(callbacks));
    request->arguments = arguments;
    LoadTemporaryResource(request, url, resourceVersion);
    return request;
}

std::shared_ptr<IBundleRequest> AssetsService::LoadBundle(const ResourceId& id, LoadCallbacks<IBundleRequest> callbacks)
{
    const auto request = std::make_shared<BundleRequest>(std::move(callbacks));
    const std::string name = Choose(id).variant.resourceName;
    request->bundle = name.empty() ? nullptr : loader.FindLoadedBundle(name);
    if (request->bundle) {
        Log::InfoFormat("Loading asset bundle \"{0}\" from memory...", name);
        request->Succeed();
    } else {
        LoadResource(request, id);
    }
    return request;
}

std::shared_ptr<IBundleRequest> AssetsService::LoadTemporaryBundle(
    const std::string& url, std::uint32_t resourceVersion, LoadCallbacks<IBundleRequest> callbacks)
{
    const auto request = std::make_shared<BundleRequest>(std::move(callbacks));
    LoadTemporaryResource(request, url, resourceVersion);
    return request;
}

void DescribeAssetsService(Engine::Types& types)
{
    types.Add<AssetsService>("Halvern.Assets.AssetsService")
        .Base<IAssetsService>()
        .With(RequiredServices<Vantor::IStagehandHostService>());
}

} // namespace Halvern::Assets
