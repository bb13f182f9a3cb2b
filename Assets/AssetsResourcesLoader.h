#pragma once

#include "Assets/Requests/AssetRequest.h"
#include "Engine/Base/Task.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Halvern::Assets {

// A file on this machine.
struct ResourceFile {
    static ResourceFile Packaged(const std::string& streamingAssetsPath);
    static ResourceFile Cached(const std::string& basePath);

    std::string path;     // Absolute.
    std::string basePath; // In the cache, from which a file that does not load is removed. Empty for a packaged one.
};

// Runs the downloads, one for each file however many ask for it, and turns files into textures and bundles.
class AssetsResourcesLoader : public Engine::TaskOwner {
public:
    // The request follows the download, and fails with it. The callbacks come after the request has heard.
    template<class Request>
    void Download(const std::shared_ptr<Request>& request, const WantedFile& file, DownloadCallbacks callbacks)
    {
        callbacks.progressChangedTo = [request, next = callbacks.progressChangedTo](float progress) {
            request->SetProgress(progress);
            if (next)
                next(progress);
        };
        callbacks.failed = [request, next = callbacks.failed](IAssetFileDownloadRequest& download) {
            request->Fail(download.StatusCode(), download.Error());
            if (next)
                next(download);
        };
        Download(file, std::move(callbacks), [request](const auto& download) { request->Follow(download); });
    }
    using Joined = std::function<void(const std::shared_ptr<AssetFileDownloadRequest>&)>;
    void Download(const WantedFile& file, DownloadCallbacks callbacks, const Joined& beforeStart = {});

    template<class Request>
    void DownloadResourceFromRemoteAndLoad(const std::shared_ptr<Request>& request, const WantedFile& file)
    {
        Download(request, file, {.succeeded = [this, request, basePath = file.basePath](IAssetFileDownloadRequest&) {
            if (!request->IsDone())
                LoadResourceFromFile(request, ResourceFile::Cached(basePath));
        }});
    }

    // Done when it returns.
    void LoadResourceFromFile(const std::shared_ptr<TextureRequest>& request, const ResourceFile& file);
    // Beside the main thread.
    void LoadResourceFromFile(const std::shared_ptr<BundleRequest>& request, const ResourceFile& file);
    // None unless somebody still holds it.
    std::shared_ptr<IAssetBundle> FindLoadedBundle(const std::string& name) const;

    // Everything that is under way fails before this returns.
    void Stop();

private:
    Engine::Task<> LoadBundle(std::shared_ptr<BundleRequest> request, ResourceFile file);

    struct Transfer {
        std::string basePath;
        std::shared_ptr<AssetFileDownloadRequest> request;
    };
    std::vector<Transfer> transfers; // The oldest first; of those for one file only the first has started.
    std::vector<std::shared_ptr<BundleRequest>> loadingBundles;
    std::map<std::string, std::weak_ptr<IAssetBundle>> loadedBundles; // By name.
};

} // namespace Halvern::Assets
