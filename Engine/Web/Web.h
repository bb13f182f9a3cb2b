#pragma once

#include "Engine/Base/Task.h"

#include <atomic>
#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

// Requests and downloads. They run on a thread of their own and never hold up a frame, not even a stepped one; what
// comes back arrives on the main thread. A server's certificate is always checked.
namespace Engine::Web {

struct IgnoringCase {
    bool operator()(std::string_view a, std::string_view b) const;
};
using Headers = std::map<std::string, std::string, IgnoringCase>;

struct Request {
    std::string address;           // http or https. Blanks in it are sent as "%20".
    bool allowsLocalFiles = false; // And file. Never for an address that came from a server.
    std::string method = "GET";
    Headers headers; // One with a line break in it fails the request.
    std::optional<std::string> body;
    std::chrono::milliseconds timeout{0};        // Of the whole transfer; 0 for none.
    std::chrono::milliseconds longestSilence{0}; // With less than a byte for each of them; 0 for any.
    // Bytes; a larger answer ends as NotSaved.
    std::size_t largestFile = SIZE_MAX;
    std::size_t largestBody = 64 << 20; // Without a file: it is held in memory.
    bool acceptsCompressed = false;
    bool followsRedirects = true; // Up to 20.
    // Where the answer's body goes; missing folders are made. It is written beside its place and moved there once it is
    // complete, over an older one. While another request writes the same file, this one fails.
    std::filesystem::path file;
};

enum class Failure {
    None,    // A server answered, whatever its status.
    Refused, // Nothing was sent: the address makes no sense, or a header does not.
    NoAnswer,
    BrokenOff,
    TimedOut,
    Cancelled,
    DiskFull,
    NotSaved,
};

struct Response {
    Failure failure = Failure::None;
    std::string error;    // In words; also for a status that tells of an error.
    int status = 0;       // 0 when no server answered.
    std::string redirect; // Where the server points to, as a whole address, when the request does not follow.
    Headers headers;
    std::string body; // Empty for a download.

    bool HasSucceeded() const { return failure == Failure::None && status >= 200 && status < 300; }
};

// One request under way. Routines can wait for it. It goes on when nobody holds it.
class Transfer {
public:
    bool IsDone() const { return isDone; }
    const Response& Answer() const { return response; }
    // 0 to 1; stays 0 while the length is unknown.
    float Progress() const { return progress; }

    // The answer still comes, as cancelled, unless it is already on its way.
    void Cancel();
    // Nothing comes back any more. For an owner that goes away.
    void Drop();

private:
    friend struct Connection;
    friend std::shared_ptr<Transfer> Send(Request, std::function<void(const Response&)>, std::function<void(float)>);
    void Finish(Response answer);

    Request request;
    std::function<void(const Response&)> done;
    std::function<void(float)> progressed;
    Response response;
    bool isDone = false;
    bool tellsProgress = false;
    std::atomic<bool> isCancelled = false;
    std::atomic<bool> isProgressPosted = false;
    std::atomic<float> progress = 0;
};

// Main thread. Neither handler is called before this returns.
std::shared_ptr<Transfer> Send(
    Request request, std::function<void(const Response&)> done = {}, std::function<void(float)> progressed = {});

// The same for a task that waits for the answer.
Task<Response> Fetch(Request request);

// For a name or a value inside an address: all but letters, digits and "-._~" as "%20".
std::string Escape(std::string_view text);

} // namespace Engine::Web
