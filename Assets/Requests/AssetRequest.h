/*
 * Holds the state and result of a request and tells its listeners about progress and end. A
 * request goes by Follow to Downloading, by BeginLoading to Loading, and by End back to Idle with
 * isDone set. Succeed, Fail and CancelDownload finish through End, which calls the two Tell hooks;
 * LoadRequest turns those into events. The requests for textures and bundles add the loaded
 * object.
 */
#pragma once

#include "Assets/Requests/AssetFileDownloadRequest.h"
#include "Assets/Requests/StatusCodes.h"
#include "Core/Logging/Log.h"

#include <memory>
#include <string>
#include <utility>

namespace Halvern::Assets {

// What all requests for a resource share. Once it is done, nothing changes it any more.
template<class Interface = IAssetRequest>
class AssetRequest : public Interface {
public:
    AssetRequestState State() const final { return state; }
    bool IsDone() const final { return isDone; }
    // The code is Success from the start, so it means nothing until isDone.
    bool IsSuccessful() const final { return isDone && statusCode == AssetsRequestStatusCode::Success; }
    const std::string& Error() const final { return error; }
    AssetsRequestStatusCode StatusCode() const final { return statusCode; }
    float Progress() const final { return progress; }

    void CancelDownload() final
    {
        // End leaves the state Idle, so this also turns away a request that is done.
        if (state != AssetRequestState::Downloading)
            return Log::Warning("Cannot cancel request which is currently not downloading file.");
        // Others may wait for the same download; it is cancelled only when the last of them has
        // left.
        if (const auto download = fileDownloadRequest.lock())
            download->Leave();
        constexpr auto closed = AssetsRequestStatusCode::ClientClosedRequest;
        End(closed, std::string(GetMessage(closed)));
    }

    void Follow(const std::shared_ptr<AssetFileDownloadRequest>& download)
    {
        state = AssetRequestState::Downloading;
        fileDownloadRequest = download;
    }
    void BeginLoading() { state = AssetRequestState::Loading; }
    void SetProgress(float value)
    {
        // A late report must not lower the 1 that End has set.
        if (isDone)
            return;
        progress = value;
        TellProgress();
    }
    void Succeed()
    {
        if (isDone)
            return;
        Log::Info("Asset request has been completed.");
        End(AssetsRequestStatusCode::Success, {});
    }
    void Fail(AssetsRequestStatusCode code, std::string text)
    {
        if (isDone)
            return;
        // Without a text the given code is dropped too.
        if (text.empty()) {
            Log::Error("Asset request finished with an unknown error.");
            return End(AssetsRequestStatusCode::UnknownError, "Unknown texture request error.");
        }
        Log::ErrorFormat("Asset request finished with an error: \"{0}\".", text);
        End(code, std::move(text));
    }

private:
    virtual void TellProgress() { }
    virtual void TellFinished() { }

    // All values are set before the listeners hear of it, since they may read them or call back:
    // by then Succeed and Fail do nothing. Progress is 1 after a failure too.
    void End(AssetsRequestStatusCode code, std::string text)
    {
        statusCode = code;
        error = std::move(text);
        progress = 1;
        state = AssetRequestState::Idle;
        isDone = true;
        TellProgress();
        TellFinished();
    }

    // Weak, so that the request does not keep a download alive.
    std::weak_ptr<AssetFileDownloadRequest> fileDownloadRequest;
    AssetRequestState state = AssetRequestState::Idle;
    bool isDone = false;
    AssetsRequestStatusCode statusCode = AssetsRequestStatusCode::Success;
    std::string error;
    float progress = 0;
};

// One that loads something, and tells its caller.
template<class Interface>
class LoadRequest : public AssetRequest<Interface> {
public:
    explicit LoadRequest(LoadCallbacks<Interface> callbacks)
    {
        if (callbacks.ended)
            finished.Subscribe(subscriptions, std::move(callbacks.ended));
        if (callbacks.progressUpdated)
            progressUpdated.Subscribe(subscriptions, std::move(callbacks.progressUpdated));
    }

    Engine::Event<Interface&>& ProgressUpdated() final { return progressUpdated; }
    Engine::Event<Interface&>& Finished() final { return finished; }

private:
    void TellProgress() final { progressUpdated.Raise(*this); }
    void TellFinished() final { finished.Raise(*this); }

    Engine::Event<Interface&> progressUpdated;
    Engine::Event<Interface&> finished;
    // Declared after the events, and so destroyed before them.
    Engine::Subscriptions subscriptions;
};

struct TextureRequest final : LoadRequest<ITextureRequest> {
    using LoadRequest::LoadRequest;
    std::shared_ptr<Engine::Texture> LoadedTexture() const override { return texture; }
    const Assets::TextureLoadArgs& TextureLoadArgs() const override { return arguments; }

    // To be set before Succeed, which raises Finished at once.
    std::shared_ptr<Engine::Texture> texture;
    Assets::TextureLoadArgs arguments;
};

struct BundleRequest final : LoadRequest<IBundleRequest> {
    using LoadRequest::LoadRequest;
    std::shared_ptr<IAssetBundle> Bundle() const override { return bundle; }

    std::shared_ptr<IAssetBundle> bundle;
};

} // namespace Halvern::Assets
