/*
 * Downloads one file and turns every outcome into a status code, an error text and events.
 * StartDownload resets the state, checks the destination and makes its folder before it hands the
 * request to Engine::Web::Send. From there progress and the final answer come back through
 * callbacks that hold this object, which is why the destructor drops the transfer. Success ends in
 * End and failure in FailRequest, and both raise their own event before Executed.
 */
#include "Core/Files/FileDownloadRequest.h"

#include "Core/Logging/Log.h"

#include <filesystem>
#include <system_error>
#include <utility>

namespace Halvern::Web {

using Engine::Web::Failure;

std::string_view FileDownloaderStatusCode::GetMessage(int code)
{
    switch (code) {
    case Success:
        return "File has been successfully downloaded.";
    case UnknownError:
        return "Unknown file downloading error.";
    case Timeout:
        return "Request timed out.";
    case FileSaveFailed:
        return "Unknown error while saving file on disk.";
    case NoSpaceOnDisk:
        return "Not enough space on disk to save file.";
    case FileAlreadyExist:
        return "Destination target file exists. Set OverwriteIfExists to true, if you want to enable file overwrites";
    case BadWebRequest:
        return "Invalid web request.";
    case WebRequestCanceled:
        return "Web request has been cancelled.";
    case ServerError:
        return "Unknown server error.";
    default:
        return {};
    }
}

// Whatever is neither 2xx nor 5xx counts as a bad request: 204 gives Success, 503 gives
// ServerError, and 404, 302 or 0 give BadWebRequest.
int FileDownloaderStatusCode::AnalyzeHttpStatusCode(int status)
{
    if (status >= 200 && status < 300)
        return Success;
    return status >= 500 && status < 600 ? ServerError : BadWebRequest;
}

FileDownloadRequest::FileDownloadRequest(
    std::string url, std::string destination, Utility::TargetDirectory directory, int timeout)
    : fileUrl(std::move(url))
    , timeout(timeout > 0 ? timeout : 60'000)
{
    // Query and fragment are cut off before the name is taken: "files/b.zip?v=2" gives "b.zip". An
    // address that ends with "/" yields an empty name.
    if (destination.empty())
        destination = std::filesystem::path(fileUrl.substr(0, fileUrl.find_first_of("?#"))).filename();
    // For StreamingAssets the path stays empty, as it does when GetGlobalPathToFile refuses the
    // name. StartDownload then fails with FileSaveFailed.
    if (directory != Utility::TargetDirectory::StreamingAssets)
        destinationPath = Utility::FileUtility::GetGlobalPathToFile(destination, directory);
}

FileDownloadRequest::~FileDownloadRequest()
{
    if (transfer)
        transfer->Drop();
}

void FileDownloadRequest::StartDownload()
{
    // The old transfer is dropped, not cancelled, so that its end is not reported as the end of
    // the new run.
    if (transfer)
        transfer->Drop();
    progress = 0;
    isCompleted = false;
    statusCode = FileDownloaderStatusCode::Success;
    error.clear();
    // This and the checks below raise Failed and Executed before StartDownload returns, so
    // handlers must be subscribed beforehand. Each returns at once, because a handler of Executed
    // may have destroyed the request.
    if (destinationPath.empty())
        return FailRequest("The file has no place where it may be saved.", FileDownloaderStatusCode::FileSaveFailed);
    std::error_code problem;
    if (!overwriteIfExists && std::filesystem::exists(destinationPath, problem))
        return FailRequest(Format("Destination target file ({0}) exists. Set OverwriteIfExists to true, if you want to "
                                  "enable file overwrites.",
                               destinationPath),
            FileDownloaderStatusCode::FileAlreadyExist);

    // Folders that already exist are no error. The call also overwrites what the check above left
    // in the error code.
    std::filesystem::create_directories(std::filesystem::path(destinationPath).parent_path(), problem);
    if (problem == std::errc::no_space_on_device) {
        Log::ErrorFormat("Can't start download, because disk is full. HResult: {0}, Message: {1} ", problem.value(),
            problem.message());
        return FailRequest("There is no space on the disk.", FileDownloaderStatusCode::NoSpaceOnDisk);
    }
    if (problem == std::errc::permission_denied) {
        Log::ErrorFormat("Can't start download, because cannot create directory: Permission denied. Message: {0} ",
            problem.message());
        return FailRequest("Can't start download, because cannot create directory: Permission denied.",
            FileDownloaderStatusCode::UnknownError);
    }
    if (problem)
        return FailRequest("IOException: " + problem.message(), FileDownloaderStatusCode::UnknownError);

    Engine::Web::Request request{.address = fileUrl, .file = destinationPath};
    request.allowsLocalFiles = allowsLocalFiles;
    request.largestFile = largestSize;
    request.longestSilence = std::chrono::milliseconds(timeout);
    transfer = Engine::Web::Send(
        std::move(request), [this](const Engine::Web::Response& answer) { End(answer); },
        [this](float value) {
            progress = value;
            DownloadProgressChanged.Raise();
            DownloadProgressChangedTo.Raise(value);
        });
}

// Does nothing when no transfer was begun.
void FileDownloadRequest::CancelDownload()
{
    if (transfer)
        transfer->Cancel();
}

void FileDownloadRequest::End(const Engine::Web::Response& answer)
{
    responseHeaders = answer.headers;
    // The named failures come first because they say more than an HTTP status. Everything else is
    // judged by HasSucceeded and the status below.
    switch (answer.failure) {
    case Failure::Cancelled:
        return FailRequest("Request has been cancelled.", FileDownloaderStatusCode::WebRequestCanceled);
    case Failure::TimedOut:
        return FailRequest("Request timed out.", FileDownloaderStatusCode::Timeout);
    case Failure::DiskFull:
        return FailRequest(
            "There is no space on the disk to download the file", FileDownloaderStatusCode::NoSpaceOnDisk);
    case Failure::NotSaved:
        return FailRequest(
            "Unhandled IO exception during file download.\n" + answer.error, FileDownloaderStatusCode::FileSaveFailed);
    default:
        break;
    }
    if (!answer.HasSucceeded())
        return FailRequest(answer.error, FileDownloaderStatusCode::AnalyzeHttpStatusCode(answer.status));
    isCompleted = true;
    Succeded.Raise();
    // Must stay the last statement, since the request may be gone afterwards.
    Executed.Raise();
}

void FileDownloadRequest::FailRequest(std::string text, int code)
{
    error = std::move(text);
    // A failure never carries Success. An answer that failed in spite of status 200, for example,
    // is analyzed as Success and becomes UnknownError here.
    statusCode = code == FileDownloaderStatusCode::Success ? FileDownloaderStatusCode::UnknownError : code;
    // All state is set before the first event, so handlers see the final values. Executed still
    // follows Failed, so a handler of Failed must not destroy the request.
    isCompleted = true;
    Failed.Raise();
    Executed.Raise();
}

} // namespace Halvern::Web
