#pragma once

#include "Core/Files/FileUtility.h"
#include "Engine/Base/Event.h"
#include "Engine/Web/Web.h"

#include <memory>
#include <string>
#include <string_view>

namespace Halvern::Web {

// How a download ended.
namespace FileDownloaderStatusCode {

enum Code : int {
    Success = 0,
    UnknownError = 1,
    Timeout = 2,
    FileSaveFailed = 100,
    NoSpaceOnDisk = 101,
    FileAlreadyExist = 102,
    BadWebRequest = 400,
    WebRequestCanceled = 401,
    ServerError = 500,
};

std::string_view GetMessage(int code); // Empty for any other number.
int AnalyzeHttpStatusCode(int status);

} // namespace FileDownloaderStatusCode

// Brings one file from a server. The file appears at its place only when it is complete. Events come on the main
// thread; when the request is destroyed, the download ends unheard. It may be destroyed in Executed.
class FileDownloadRequest {
public:
    // With an empty destination the file is named as in the address. The timeout counts milliseconds of silence, or
    // of a mere trickle.
    FileDownloadRequest(std::string fileUrl, std::string destinationPath,
        Utility::TargetDirectory directory = Utility::TargetDirectory::Global, int timeout = 60'000);
    FileDownloadRequest(const FileDownloadRequest&) = delete;
    FileDownloadRequest& operator=(const FileDownloadRequest&) = delete;
    ~FileDownloadRequest();

    bool overwriteIfExists = false;
    bool allowsLocalFiles = false;      // Addresses that begin with "file:". Never for one that came from a server.
    std::size_t largestSize = SIZE_MAX; // Bytes.

    Engine::Event<float> DownloadProgressChangedTo;
    Engine::Event<> DownloadProgressChanged;
    Engine::Event<> Succeded;
    Engine::Event<> Failed;
    Engine::Event<> Executed; // After either.

    // Fails at once, before any traffic, when the file exists and may not be replaced. Begun again, it starts anew.
    void StartDownload();
    // It still ends with its events, as failed.
    void CancelDownload();

    const std::string& FileUrl() const { return fileUrl; }
    const std::string& DestinationPath() const { return destinationPath; }
    float DownloadProgress() const { return progress; } // 0 to 1.
    bool Completed() const { return isCompleted; }      // Ended, either way.
    int StatusCode() const { return statusCode; }
    const std::string& Error() const { return error; }
    // Of the answer, once completed.
    const Engine::Web::Headers& ResponseHeaders() const { return responseHeaders; }

private:
    void End(const Engine::Web::Response& answer);
    void FailRequest(std::string text, int code);

    std::string fileUrl;
    std::string destinationPath;
    int timeout = 0;
    std::shared_ptr<Engine::Web::Transfer> transfer;
    float progress = 0;
    bool isCompleted = false;
    int statusCode = 0;
    std::string error;
    Engine::Web::Headers responseHeaders;
};

} // namespace Halvern::Web
