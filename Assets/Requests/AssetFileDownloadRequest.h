#pragma once

#include "Core/Files/FileDownloadRequest.h"
#include "Core/Services/Interfaces/IAssetsService.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::Assets {

// Which file is wanted, from where, and where it goes.
struct WantedFile {
    std::string url;
    std::string basePath; // In the cache.
    std::uint32_t version = 0;
    int timeout = 0;           // Milliseconds of silence.
    std::uint32_t largest = 0; // Bytes.
};

// Brings one file into the cache, with its record, for all who wait for it. After a failure neither is left. Owned by
// a shared_ptr.
class AssetFileDownloadRequest final : public IAssetFileDownloadRequest,
                                       public std::enable_shared_from_this<AssetFileDownloadRequest> {
public:
    explicit AssetFileDownloadRequest(WantedFile wanted);

    // Answers at once, for a file that needs no download or can have none.
    static void Answer(
        WantedFile wanted, const DownloadCallbacks& callbacks, AssetsRequestStatusCode status, std::string error = {});

    void Join(DownloadCallbacks callbacks);
    // One who has joined no longer needs the file. The last of them cancels.
    void Leave();
    // Once.
    void StartDownload();
    // It ends in a later frame, as failed, unless the file is complete by then.
    void CancelDownload() override;
    // It ends now, as cancelled.
    void Abort();

    bool Delivers(std::uint32_t version) const { return !isDone && !isCancelled && wanted.version >= version; }
    bool IsDone() const override { return isDone; }
    bool IsSuccessful() const override { return isDone && status == AssetsRequestStatusCode::Success; }
    AssetsRequestStatusCode StatusCode() const override { return status; }
    std::string Error() const override { return error; }
    std::string DestinationPath() const override;
    std::string DownloadedFileLocation() const override { return downloadedFileLocation; }
    std::string FileUrl() const override { return wanted.url; }

private:
    void Store();
    void Fail(AssetsRequestStatusCode code, std::string text);
    void Finalize(AssetsRequestStatusCode code, std::string text);

    WantedFile wanted;
    std::unique_ptr<Web::FileDownloadRequest> fileDownloadRequest; // None until it starts.
    Engine::Subscriptions subscriptions;
    std::vector<DownloadCallbacks> callers;
    std::size_t callersWhoLeft = 0;
    bool isCancelled = false;
    bool isDone = false;
    AssetsRequestStatusCode status = AssetsRequestStatusCode::Success;
    std::string error;
    std::string downloadedFileLocation;
};

} // namespace Halvern::Assets
