#include "Assets/AssetsResourcesLoader.h"

#include "Assets/AssetBundle.h"
#include "Assets/Cache/Cache.h"
#include "Engine/Base/Background.h"
#include "Engine/Render/Texture.h"

#include <algorithm>
#include <ranges>

namespace Halvern::Assets {
namespace {

using Utility::TargetDirectory;
namespace FileUtility = Utility::FileUtility;

std::shared_ptr<Engine::Texture> ReadTexture(const std::string& path)
{
    const auto bytes = FileUtility::ReadBinaryFile(path, TargetDirectory::Global);
    if (!bytes || bytes->empty()) {
        Log::WarningFormat("Resource \"{0}\" is read as null, please check if file exist.", path);
        return nullptr;
    }
    return Engine::Texture::Decode({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()});
}

// Otherwise it would count as up to date and fail for ever.
void RemoveFromCache(const ResourceFile& file)
{
    if (!file.basePath.empty())
        Cache::DeleteFile(file.basePath, Cache::EmptyParents::Delete);
}

} // namespace

ResourceFile ResourceFile::Packaged(const std::string& streamingAssetsPath)
{
    return {FileUtility::GetGlobalPathToFile(streamingAssetsPath, TargetDirectory::StreamingAssets), {}};
}

ResourceFile ResourceFile::Cached(const std::string& basePath)
{
    return {Cache::GetAbsolutePath(Cache::FindFile(basePath).value_or(basePath)), basePath};
}

void AssetsResourcesLoader::Download(const WantedFile& file, DownloadCallbacks callbacks, const Joined& beforeStart)
{
    std::erase_if(transfers, [](const Transfer& transfer) { return transfer.request->IsDone(); });
    const auto newestFirst = std::views::reverse(transfers);
    const auto found = std::ranges::find(newestFirst, file.basePath, &Transfer::basePath);
    const auto running = found == newestFirst.end() ? nullptr : found->request;
    const auto request =
        running && running->Delivers(file.version) ? running : std::make_shared<AssetFileDownloadRequest>(file);
    request->Join(std::move(callbacks));
    if (beforeStart)
        beforeStart(request);
    if (request == running)
        return;
    transfers.push_back({file.basePath, request});
    if (!running)
        return request->StartDownload();
    // That one still writes the same file.
    const auto start = [request](IAssetFileDownloadRequest&) { request->StartDownload(); };
    running->Join({.succeeded = start, .failed = start});
    running->Leave();
}

void AssetsResourcesLoader::LoadResourceFromFile(
    const std::shared_ptr<TextureRequest>& request, const ResourceFile& file)
{
    request->BeginLoading();
    request->texture = ReadTexture(file.path);
    if (!request->texture) {
        RemoveFromCache(file);
        return request->Fail(AssetsRequestStatusCode::ResourceLoadFailed,
            "Requested texture cannot be loaded. Make sure it is encoded as jpg or png.");
    }
    request->texture->hasSmallerCopies = request->arguments.mipCount < 0 || request->arguments.mipCount > 1;
    Log::InfoFormat("Loaded Texture from path {0}.", file.path);
    request->Succeed();
}

void AssetsResourcesLoader::LoadResourceFromFile(
    const std::shared_ptr<BundleRequest>& request, const ResourceFile& file)
{
    request->BeginLoading();
    loadingBundles.push_back(request);
    LoadBundle(request, file);
}

Engine::Task<> AssetsResourcesLoader::LoadBundle(std::shared_ptr<BundleRequest> request, ResourceFile file)
{
    std::shared_ptr<IAssetBundle> bundle;
    try {
        bundle = co_await Engine::Background::Compute([path = file.path] { return AssetBundle::Open(path); });
    } catch (const std::exception& problem) {
        Log::WarningFormat("The bundle \"{0}\" is refused. {1}", file.path, problem.what());
        RemoveFromCache(file);
    }
    if (std::erase(loadingBundles, request) == 0)
        co_return;
    if (!bundle || FindLoadedBundle(bundle->Name())) {
        request->Fail(AssetsRequestStatusCode::ResourceLoadFailed,
            "Requested asset bundle cannot be loaded. Make sure it has not been loaded already.");
        co_return;
    }
    loadedBundles[bundle->Name()] = request->bundle = bundle;
    request->Succeed();
}

std::shared_ptr<IAssetBundle> AssetsResourcesLoader::FindLoadedBundle(const std::string& name) const
{
    const auto found = loadedBundles.find(name);
    return found == loadedBundles.end() ? nullptr : found->second.lock();
}

void AssetsResourcesLoader::Stop()
{
    const auto stopped = std::exchange(transfers, {});
    for (const Transfer& transfer : stopped)
        transfer.request->CancelDownload(); // All first: the end of one may start the next.
    for (const Transfer& transfer : stopped)
        transfer.request->Abort();
    for (const auto& request : std::exchange(loadingBundles, {}))
        request->Fail(AssetsRequestStatusCode::UnknownError, {});
}

} // namespace Halvern::Assets
