#pragma once

#include "Engine/Base/Event.h"

#include <memory>
#include <string>

namespace Engine {
class Texture;
}

namespace Halvern::Assets {

class IAssetBundle;

enum class AssetsRequestStatusCode {
    Success = 0,
    UnknownError = 1,
    ResourceSaveFailed = 100,
    NoSpaceOnDisk = 101,
    ResourceLoadFailed = 200,
    BadWebRequest = 400,
    WebRequestCanceled = 401,
    AlreadyDownloading = 402,
    ClientClosedRequest = 499,
    ServerError = 500,
};

enum class AssetRequestState { Idle = 0, Downloading = 1, Loading = 2 };

// A resource on its way from a server or a file.
class IAssetRequest {
public:
    virtual ~IAssetRequest() = default;

    virtual AssetRequestState State() const = 0;
    virtual bool IsDone() const = 0;
    virtual bool IsSuccessful() const = 0;
    virtual const std::string& Error() const = 0;
    virtual AssetsRequestStatusCode StatusCode() const = 0;
    virtual float Progress() const = 0; // 0 to 1.
    // Only while it downloads; otherwise there is a warning.
    virtual void CancelDownload() = 0;
};

struct TextureLoadArgs {
    int format = 72;     // In the engine's numbering; the picture's own format wins.
    int mipCount = -1;   // -1 for all levels.
    bool linear = false; // Kept, but not read: the engine has one kind of colour.
};

class ITextureRequest : public IAssetRequest {
public:
    // None until it has succeeded. The service keeps no hold on it.
    virtual std::shared_ptr<Engine::Texture> LoadedTexture() const = 0;
    virtual const Assets::TextureLoadArgs& TextureLoadArgs() const = 0;
    virtual Engine::Event<ITextureRequest&>& ProgressUpdated() = 0;
    virtual Engine::Event<ITextureRequest&>& Finished() = 0;
};

class IBundleRequest : public IAssetRequest {
public:
    // None until it has succeeded. The service keeps no hold on it.
    virtual std::shared_ptr<IAssetBundle> Bundle() const = 0;
    virtual Engine::Event<IBundleRequest&>& ProgressUpdated() = 0;
    virtual Engine::Event<IBundleRequest&>& Finished() = 0;
};

// A file on its way into the cache.
class IAssetFileDownloadRequest {
public:
    virtual ~IAssetFileDownloadRequest() = default;

    virtual bool IsDone() const = 0;
    virtual bool IsSuccessful() const = 0;
    virtual AssetsRequestStatusCode StatusCode() const = 0;
    virtual std::string Error() const = 0;
    virtual std::string DestinationPath() const = 0;        // Absolute.
    virtual std::string DownloadedFileLocation() const = 0; // Below the persistent folder, with its extension.
    virtual std::string FileUrl() const = 0;
    virtual void CancelDownload() = 0;
};

} // namespace Halvern::Assets
