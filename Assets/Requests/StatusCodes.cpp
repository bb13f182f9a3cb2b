/*
 * Gives the request status codes their texts, and translates the downloader's codes into them.
 * AssetFileDownloadRequest relies on the translation to tell a finished download from a failed
 * one.
 */
#include "Assets/Requests/StatusCodes.h"

#include "Core/Files/FileDownloadRequest.h"

namespace Halvern::Assets {

std::string_view GetMessage(AssetsRequestStatusCode code)
{
    using enum AssetsRequestStatusCode;
    // There is no default, so that a compiler can point out a code without a text. A number
    // outside the enumeration falls through to the empty view.
    switch (code) {
    case Success:
        return "Loading the resource has loaded successfully.";
    case UnknownError:
        return "Unknown assets request error.";
    case ResourceSaveFailed:
        return "Unknown error while saving the resource on disk.";
    case NoSpaceOnDisk:
        return "Not enough space on disk to save the resource.";
    case ResourceLoadFailed:
        return "Unknown error while loading the resource to memory.";
    case BadWebRequest:
        return "Invalid web request. Check settings of the resource variant in the config.";
    case WebRequestCanceled:
        return "Web request has been cancelled.";
    case AlreadyDownloading:
        return "Already downloading the assets resource by another request.";
    case ClientClosedRequest:
        return "Client closed the request.";
    case ServerError:
        return "Unknown server error.";
    }
    return {};
}

AssetsRequestStatusCode AnalyzeFileDownloaderStatusCode(int code)
{
    using namespace Web::FileDownloaderStatusCode;
    switch (code) {
    case Success:
    case FileSaveFailed:
    case NoSpaceOnDisk:
    case BadWebRequest:
    case WebRequestCanceled:
    case ServerError:
        // The cast needs these codes to have the same number on both sides; one whose numbers
        // differ must get its own case.
        return static_cast<AssetsRequestStatusCode>(code);
    case FileAlreadyExist:
        return AssetsRequestStatusCode::ResourceSaveFailed;
    default:
        return AssetsRequestStatusCode::UnknownError;
    }
}

} // namespace Halvern::Assets
