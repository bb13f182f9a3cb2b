/*
 * Runs one download into the cache and answers the callers who joined it. StartDownload passes
 * progress on and, once the transfer has ended, goes to Store, which writes the record, or to
 * Fail, which removes what is left. Both end in Finalize, the one place that sets the result and
 * calls back; Abort and Answer reach it directly. CancelDownload only sets a flag and tells a
 * running transfer to stop.
 */
#include "Assets/Requests/AssetFileDownloadRequest.h"

#include "Assets/Cache/Cache.h"
#include "Assets/Requests/StatusCodes.h"
#include "Core/Logging/Log.h"
#include "Engine/Base/PlainLog.h"

#include <map>
#include <utility>

namespace Halvern::Assets {
namespace {

// The type must match exactly: "text/html; charset=utf-8" gives no extension, and the file then
// keeps its bare base path.
std::string ExtensionOf(const std::string& mimeType)
{
    static const std::map<std::string, std::string> extensions{{"video/mp4", ".mp4"}, {"text/html", ".html"},
        {"image/png", ".png"}, {"image/gif", ".gif"}, {"image/jpg", ".jpg"}, {"image/jpeg", ".jpg"}};
    const auto found = extensions.find(mimeType);
    return found == extensions.end() ? "" : found->second;
}

} // namespace

AssetFileDownloadRequest::AssetFileDownloadRequest(WantedFile wanted)
    : wanted(std::move(wanted))
{
}

// Nothing is transferred, so DownloadedFileLocation stays empty even on success; DestinationPath
// looks the file up in the cache.
void AssetFileDownloadRequest::Answer(
    WantedFile wanted, const DownloadCallbacks& callbacks, AssetsRequestStatusCode status, std::string error)
{
    if (callbacks.progressChangedTo)
        callbacks.progressChangedTo(1);
    const auto request = std::make_shared<AssetFileDownloadRequest>(std::move(wanted));
    request->Join(callbacks);
    request->Finalize(status, std::move(error));
}

std::string AssetFileDownloadRequest::DestinationPath() const
{
    const std::string& basePath = wanted.basePath;
    return basePath.empty() ? "" : Cache::GetAbsolutePath(Cache::FindFile(basePath).value_or(basePath));
}

void AssetFileDownloadRequest::Join(DownloadCallbacks callbacks)
{
    callers.push_back(std::move(callbacks));
}

void AssetFileDownloadRequest::Leave()
{
    // Those who leave stay in the list and still get their answer, so the count is compared with
    // all who joined: of three, the third to leave cancels.
    if (++callersWhoLeft >= callers.size())
        CancelDownload();
}

void AssetFileDownloadRequest::StartDownload()
{
    if (isDone)
        return Log::Error("The download process has already been finalized.");
    if (fileDownloadRequest)
        return Log::Error("The download process has already been started");
    // Cancelled before it began: there is no transfer whose end would bring the answer, so it is
    // given here.
    if (isCancelled)
        return Abort();
    fileDownloadRequest = std::make_unique<Web::FileDownloadRequest>(
        wanted.url, wanted.basePath, Utility::TargetDirectory::PersistentDataPath, wanted.timeout);
    fileDownloadRequest->overwriteIfExists = true;
    fileDownloadRequest->largestSize = wanted.largest;
    fileDownloadRequest->DownloadProgressChangedTo.Subscribe(subscriptions, [this](float progress) {
        // Goes through a copy, as a callback may join another caller and so move the list in
        // memory.
        for (const DownloadCallbacks& caller : std::vector(callers)) {
            if (caller.progressChangedTo)
                caller.progressChangedTo(progress);
        }
    });
    fileDownloadRequest->Executed.Subscribe(subscriptions, [this] {
        const AssetsRequestStatusCode code = AnalyzeFileDownloaderStatusCode(fileDownloadRequest->StatusCode());
        code == AssetsRequestStatusCode::Success ? Store() : Fail(code, fileDownloadRequest->Error());
    });
    fileDownloadRequest->StartDownload();
}

void AssetFileDownloadRequest::CancelDownload()
{
    isCancelled = true;
    if (fileDownloadRequest)
        fileDownloadRequest->CancelDownload();
}

void AssetFileDownloadRequest::Abort()
{
    if (isDone)
        return;
    // Without this, the end of the cancelled transfer could still reach Store or Fail after the
    // callers have been answered.
    subscriptions.Clear();
    CancelDownload();
    Finalize(AssetsRequestStatusCode::WebRequestCanceled, "Request has been cancelled.");
}

void AssetFileDownloadRequest::Store()
{
    const auto& headers = fileDownloadRequest->ResponseHeaders();
    const std::string mimeType = headers.contains("Content-Type") ? headers.at("Content-Type") : "";
    const AssetMetadata metadata{wanted.version, mimeType, ExtensionOf(mimeType)};
    const std::error_code problem = Cache::CreateFileMeta(wanted.basePath, metadata);
    if (!problem) {
        downloadedFileLocation = wanted.basePath + metadata.fileExtension;
        return Finalize(AssetsRequestStatusCode::Success, {});
    }
    const bool isDiskFull = problem == std::errc::no_space_on_device;
    const std::string text = Format("Could not create meta file for asset '{0}' in version '{1}'{2}", wanted.basePath,
        wanted.version, isDiskFull ? ", because disk is full." : ". The file might be corrupted.");
    Log::Error(text);
    Fail(isDiskFull ? AssetsRequestStatusCode::NoSpaceOnDisk : AssetsRequestStatusCode::ResourceSaveFailed, text);
}

void AssetFileDownloadRequest::Fail(AssetsRequestStatusCode code, std::string text)
{
    // Clears the base path of download, file and record, an older version included.
    Cache::DeleteFile(wanted.basePath, Cache::EmptyParents::Delete);
    Finalize(code, std::move(text));
}

void AssetFileDownloadRequest::Finalize(AssetsRequestStatusCode code, std::string text)
{
    const auto alive = shared_from_this(); // A caller may ask for the file again, and so replace this request.
    // Set before the answers, so that Delivers is already false when a caller asks again from
    // within one.
    isDone = true;
    status = code;
    error = std::move(text);
    // With the list taken out first, each caller is answered once, and one who joins during an
    // answer does not disturb the loop.
    for (const DownloadCallbacks& caller : std::exchange(callers, {})) {
        try {
            if (const auto& answer = IsSuccessful() ? caller.succeeded : caller.failed)
                answer(*this);
        } catch (...) {
            Engine::PlainLog::CurrentException("the answer to a download");
        }
    }
}

} // namespace Halvern::Assets
