#pragma once

#include "Assets/AssetsConfigNode.h"
#include "Assets/AssetsResourcesLoader.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAssetsService.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Halvern::Assets {

// Decides where a resource comes from, and keeps the cache free of what nobody needs.
class AssetsService final : public CoreService<IAssetsService> {
public:
    void AddDefaultVariant(const std::string& variantIdentifier) override
    {
        defaultVariants.push_back(variantIdentifier);
    }
    const std::vector<std::string>& GetDefaultVariants() const override { return defaultVariants; }

    void DownloadResource(const ResourceId& id, DownloadCallbacks callbacks) override;
    bool IsDownloadingResource(const ResourceId& id) const override { return GetCurrentDownloadRequest(id) != nullptr; }
    std::shared_ptr<IAssetRequest> GetCurrentDownloadRequest(const ResourceId& id) const override;
    void CancelDownload(const ResourceId& id) override;
    bool IsResourceUpToDate(const ResourceId& id) const override;
    void DeleteCachedResource(const ResourceId& id) override;
    std::string GetCachedResourcePath(const ResourceId& id) const override;

    void DownloadTemporaryResource(
        const std::string& url, std::uint32_t resourceVersion, DownloadCallbacks callbacks) override;
    bool IsTemporaryResourceUpToDate(const std::string& url, std::uint32_t resourceVersion) const override;
    void DeleteTemporaryResource(const std::string& url) override;
    std::optional<std::string> GetCachedTemporaryResourcePath(const std::string& url) const override;

    std::shared_ptr<ITextureRequest> LoadTexture(
        const ResourceId& id, LoadCallbacks<ITextureRequest> callbacks) override;
    std::shared_ptr<ITextureRequest> LoadTemporaryTexture(const std::string& url, std::uint32_t resourceVersion,
        LoadCallbacks<ITextureRequest> callbacks, TextureLoadArgs arguments) override;
    std::shared_ptr<IBundleRequest> LoadBundle(const ResourceId& id, LoadCallbacks<IBundleRequest> callbacks) override;
    std::shared_ptr<IBundleRequest> LoadTemporaryBundle(
        const std::string& url, std::uint32_t resourceVersion, LoadCallbacks<IBundleRequest> callbacks) override;

private:
    // A configured variant. A copy, since a caller's callback may patch the configuration.
    struct Choice {
        AssetsResourceVariant variant;
        std::string cachePath;
        std::string name; // For messages.
    };

    void Initialize() override;
    void Deinitialize() override;
    void ClearCache() const;

    Choice Choose(const ResourceId& id) const;
    WantedFile FileOf(const Choice& choice) const;
    WantedFile TemporaryFile(const std::string& url, std::uint32_t version) const;
    // Takes over a file of the earlier layout, which lay where the server has it.
    static bool FindInCache(const Choice& choice);
    void BeginDownload(const Choice& choice, std::shared_ptr<IAssetRequest> request);
    template<class Request>
    void LoadResource(const std::shared_ptr<Request>& request, const ResourceId& id);
    template<class Request>
    void LoadTemporaryResource(const std::shared_ptr<Request>& request, const std::string& url, std::uint32_t version);

    std::shared_ptr<AssetsConfigNode> configuration = std::make_shared<AssetsConfigNode>();
    std::vector<std::string> defaultVariants;
    std::map<std::string, std::weak_ptr<IAssetRequest>> downloadRequests; // By cache path.
    AssetsResourcesLoader loader;
};

} // namespace Halvern::Assets
