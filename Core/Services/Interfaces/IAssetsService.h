#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/IAssetRequest.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::Assets {

// A resource of the configuration ("CoreAssets"). Without a variant: the first of its own that is a default variant.
struct ResourceId {
    std::string resourceIdentifier;
    std::optional<std::string> variantIdentifier;
};

// All callbacks may be left out, and may come before the call that was given them returns.
struct DownloadCallbacks {
    std::function<void(float)> progressChangedTo;
    std::function<void(IAssetFileDownloadRequest&)> succeeded;
    std::function<void(IAssetFileDownloadRequest&)> failed;
};

template<class Request>
struct LoadCallbacks {
    std::function<void(Request&)> ended;
    std::function<void(Request&)> progressUpdated;
};

// Files, pictures and bundles that are downloaded while the game runs, and their cache. A configured resource comes
// from the packaged copy, the cache or the server, whichever first has the required version; an identifier that the
// configuration lacks throws std::invalid_argument. A temporary one is known by its address alone, and is deleted after
// some days without use. Main thread only.
class IAssetsService : public ICoreService {
public:
    virtual void AddDefaultVariant(const std::string& variantIdentifier) = 0;
    virtual const std::vector<std::string>& GetDefaultVariants() const = 0;

    // Into the cache, without loading it. Fails while another request downloads the same variant.
    virtual void DownloadResource(const ResourceId& resource, DownloadCallbacks callbacks = {}) = 0;
    virtual bool IsDownloadingResource(const ResourceId& resource) const = 0;
    virtual std::shared_ptr<IAssetRequest> GetCurrentDownloadRequest(const ResourceId& resource) const = 0;
    virtual void CancelDownload(const ResourceId& resource) = 0;
    virtual bool IsResourceUpToDate(const ResourceId& resource) const = 0;
    virtual void DeleteCachedResource(const ResourceId& resource) = 0;
    // Absolute, whether the file is there or not.
    virtual std::string GetCachedResourcePath(const ResourceId& resource) const = 0;

    virtual void DownloadTemporaryResource(
        const std::string& url, std::uint32_t resourceVersion, DownloadCallbacks callbacks = {}) = 0;
    virtual bool IsTemporaryResourceUpToDate(const std::string& url, std::uint32_t resourceVersion) const = 0;
    virtual void DeleteTemporaryResource(const std::string& url) = 0;
    // Absolute; none when it is not in the cache.
    virtual std::optional<std::string> GetCachedTemporaryResourcePath(const std::string& url) const = 0;

    virtual std::shared_ptr<ITextureRequest> LoadTexture(
        const ResourceId& resource, LoadCallbacks<ITextureRequest> callbacks = {}) = 0;
    virtual std::shared_ptr<ITextureRequest> LoadTemporaryTexture(const std::string& url, std::uint32_t resourceVersion,
        LoadCallbacks<ITextureRequest> callbacks = {}, TextureLoadArgs arguments = {}) = 0;
    // A bundle of that name that is still loaded is given again.
    virtual std::shared_ptr<IBundleRequest> LoadBundle(
        const ResourceId& resource, LoadCallbacks<IBundleRequest> callbacks = {}) = 0;
    virtual std::shared_ptr<IBundleRequest> LoadTemporaryBundle(
        const std::string& url, std::uint32_t resourceVersion, LoadCallbacks<IBundleRequest> callbacks = {}) = 0;

    void DownloadBundle(const ResourceId& bundle, const DownloadCallbacks& callbacks = {})
    {
        DownloadResource(bundle, callbacks);
    }
    bool IsBundleUpToDate(const ResourceId& bundle) const { return IsResourceUpToDate(bundle); }
    void DeleteCachedBundle(const ResourceId& bundle) { DeleteCachedResource(bundle); }
};

} // namespace Halvern::Assets
