/*
 * Runs requests with libcurl's multi interface on one detached thread. On the main thread, Send
 * checks a request and queues its Transfer; Work wraps it in a Connection and lets the library
 * call OnHeader, OnBody and OnProgress there. A Connection closes with End, which settles the file
 * and posts Transfer::Finish to the main thread. The threads share the queue under a lock and the
 * atomics of Transfer; the request stays unchanged once it is queued, and the handlers are called
 * on the main thread.
 */
#include "Engine/Web/Web.h"

#include "Engine/Base/MainThread.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <curl/curl.h>
#include <mutex>
#include <strings.h>
#include <sys/file.h>
#include <thread>
#include <unistd.h>
#include <utility>
#include <vector>

namespace Engine::Web {

// A transfer as the web thread sees it.
struct Connection {
    using Time = std::chrono::steady_clock;

    explicit Connection(std::shared_ptr<Transfer> transfer)
        : transfer(std::move(transfer))
    {
    }
    ~Connection()
    {
        // The handle goes first, as the library does not copy the header list and may read it as
        // long as the handle is in use.
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }

    void SetUp();
    bool IsCancelled() const { return transfer->isCancelled; }
    bool IsSilentTooLong() const
    {
        return Wanted().longestSilence.count() > 0 && Time::now() - lastHeard > Wanted().longestSilence;
    }
    // As the library tells it.
    void End(CURLcode code);
    void End(Failure failure, std::string error);

    const Request& Wanted() const { return transfer->request; }
    bool OpenFile();
    void CloseFile();

    static std::size_t OnHeader(const char* text, std::size_t, std::size_t length, Connection* connection);
    static std::size_t OnBody(const char* bytes, std::size_t, std::size_t length, Connection* connection);
    static int OnProgress(Connection* connection, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t sent);

    std::shared_ptr<Transfer> transfer;
    Response response;
    CURL* handle = curl_easy_init();
    curl_slist* headers = nullptr;
    std::FILE* file = nullptr;
    // Set only once OpenFile has the lock, so End does not move or remove a file that another
    // request is writing.
    std::filesystem::path unfinishedFile;
    std::size_t fileSize = 0;
    int fileError = 0; // A number of the system.
    Time::time_point lastHeard = Time::now();
    curl_off_t lastBytes = 0;
};

namespace {

bool HasLineBreak(std::string_view text)
{
    // The length of 3 keeps the null character in the set; without it the text would end after the
    // line feed. The library gets C strings, which a null would cut short.
    return text.find_first_of(std::string_view("\r\n\0", 3)) != std::string_view::npos;
}

class WebThread {
public:
    // Never ended: the process ends over it, see Application::EndProcess.
    static WebThread& Instance()
    {
        static auto* thread = new WebThread;
        return *thread;
    }

    void Add(std::shared_ptr<Transfer> transfer)
    {
        {
            std::scoped_lock guard(lock);
            incoming.push_back(std::move(transfer));
        }
        Wake();
    }
    // May come from another thread. A wake while Work is not polling ends its next poll at once,
    // so a transfer queued just after TakeIncoming does not wait.
    void Wake() { curl_multi_wakeup(multi); }

private:
    WebThread()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
        std::thread([this] { Work(); }).detach();
    }

    void Work()
    {
        while (true) {
            TakeIncoming();
            int count = 0;
            curl_multi_perform(multi, &count);
            while (CURLMsg* message = curl_multi_info_read(multi, &count)) {
                // Read before Remove, since taking the handle out of the multi handle makes the
                // message invalid.
                const CURLcode code = message->data.result;
                Remove(message->easy_handle)->End(code);
            }
            // Backwards, so that erasing one moves only those already looked at. Finished
            // transfers are gone by now: a complete answer wins over a late cancel.
            for (std::size_t i = connections.size(); i-- > 0;) {
                if (connections[i]->IsCancelled())
                    Remove(connections[i]->handle)->End(Failure::Cancelled, "The request was cancelled.");
                else if (connections[i]->IsSilentTooLong())
                    Remove(connections[i]->handle)->End(Failure::TimedOut, "The server fell silent.");
            }
            // Returns early on traffic or a wake. With transfers under way it waits 50 ms at most,
            // because silence makes no event that would end the poll.
            curl_multi_poll(multi, nullptr, 0, connections.empty() ? 60'000 : 50, nullptr);
        }
    }

    void TakeIncoming()
    {
        std::vector<std::shared_ptr<Transfer>> taken;
        {
            std::scoped_lock guard(lock);
            taken.swap(incoming);
        }
        for (auto& transfer : taken) {
            auto& connection = connections.emplace_back(std::make_unique<Connection>(std::move(transfer)));
            connection->SetUp();
            curl_multi_add_handle(multi, connection->handle);
        }
    }

    // The handle must belong to a connection in the list. The caller owns what comes back and
    // destroys it after its End.
    std::unique_ptr<Connection> Remove(CURL* handle)
    {
        curl_multi_remove_handle(multi, handle);
        const auto place = std::find_if(
            connections.begin(), connections.end(), [&](const auto& own) { return own->handle == handle; });
        auto connection = std::move(*place);
        connections.erase(place);
        return connection;
    }

    CURLM* multi = nullptr;
    std::vector<std::unique_ptr<Connection>> connections; // Of the web thread alone.
    std::mutex lock;
    std::vector<std::shared_ptr<Transfer>> incoming;
};

} // namespace

void Connection::SetUp()
{
    const Request& request = Wanted();
    // The library's function is variadic and converts nothing: a number must have the very type
    // its option reads, hence 1L and the casts.
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
    set(CURLOPT_URL, request.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, request.allowsLocalFiles ? "http,https,file" : "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, request.followsRedirects ? 1L : 0L);
    set(CURLOPT_MAXREDIRS, 20L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout.count()));
    if (request.acceptsCompressed)
        set(CURLOPT_ACCEPT_ENCODING, "gzip, deflate");

    const bool isPost = request.body || request.method == "POST"; // Servers want a length, of nothing too.
    // The library does not copy these bytes; they stay in the request, which the Transfer keeps.
    if (isPost) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body ? request.body->size() : 0));
        set(CURLOPT_POSTFIELDS, request.body ? request.body->data() : "");
    }
    // A custom method replaces only the word that is sent: a PUT with a body goes out as a POST
    // named PUT, a DELETE without one as a GET named DELETE. HEAD needs its own option, or the
    // library would wait for a body.
    if (request.method == "HEAD")
        set(CURLOPT_NOBODY, 1L);
    else if (request.method != (isPost ? "POST" : "GET"))
        set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    // To the library "Name:" means to leave that header out, while "Name;" sends it empty.
    for (const auto& [name, value] : request.headers)
        headers = curl_slist_append(headers, (value.empty() ? name + ";" : name + ": " + value).c_str());
    set(CURLOPT_HTTPHEADER, headers);

    set(CURLOPT_HEADERFUNCTION, &OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &OnBody);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
    set(CURLOPT_XFERINFODATA, this);
    // What a server says about an error must not pass for the file.
    set(CURLOPT_FAILONERROR, request.file.empty() ? 0L : 1L);
}

std::size_t Connection::OnHeader(const char* text, std::size_t, std::size_t length, Connection* connection)
{
    std::string_view line(text, length);
    if (line.starts_with("HTTP/"))
        connection->response.headers.clear(); // Those before belong to a redirect.
    // "Content-Type: text/html" with its line end gives "Content-Type" and "text/html". Nothing
    // after the colon gives an empty value, and a repeated name keeps the last one.
    if (const auto colon = line.find(':'); colon != std::string_view::npos) {
        const auto name = line.substr(0, colon);
        line.remove_prefix(std::min(line.find_first_not_of(" \t", colon + 1), line.size()));
        line = line.substr(0, line.find_last_not_of(" \t\r\n") + 1);
        connection->response.headers[std::string(name)] = line;
    }
    return length;
}

// Returning less than length makes the library give up the transfer; fileError then tells End why.
// The file is opened at the first byte, not before.
std::size_t Connection::OnBody(const char* bytes, std::size_t, std::size_t length, Connection* connection)
{
    if (connection->Wanted().file.empty()) {
        if (connection->response.body.size() + length > connection->Wanted().largestBody) {
            connection->fileError = EFBIG;
            return 0;
        }
        connection->response.body.append(bytes, length);
        return length;
    }
    if (!connection->file && !connection->OpenFile())
        return 0;
    if ((connection->fileSize += length) > connection->Wanted().largestFile) {
        connection->fileError = EFBIG;
        return 0;
    }
    const std::size_t written = std::fwrite(bytes, 1, length, connection->file);
    if (written < length)
        connection->fileError = errno;
    return written;
}

int Connection::OnProgress(Connection* connection, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t sent)
{
    // A trickle is as good as silence: it would hold its place for days.
    if (std::abs(received + sent - connection->lastBytes) >= connection->Wanted().longestSilence.count()) {
        // With longestSilence at 30 000 ms the mark moves after 30 000 bytes, sent and received
        // together. At 500 bytes a second only 15 000 come in that time, so IsSilentTooLong ends
        // the transfer.
        connection->lastBytes = received + sent;
        connection->lastHeard = Time::now();
    }
    Transfer& transfer = *connection->transfer;
    const float progress = total > 0 ? static_cast<float>(received) / static_cast<float>(total) : 0;
    if (transfer.progress.exchange(progress) == progress)
        return 0;
    // At most one call waits on the main thread, however fast the bytes come. It clears the flag
    // before it reads progress, so a later value is posted anew. The web thread looks at
    // tellsProgress because the main thread may clear progressed meanwhile.
    if (transfer.tellsProgress && !transfer.isProgressPosted.exchange(true)) {
        MainThread::Post([transfer = connection->transfer] {
            transfer->isProgressPosted = false;
            if (transfer->progressed)
                transfer->progressed(transfer->progress);
        });
    }
    return 0;
}

bool Connection::OpenFile()
{
    const std::string name = Wanted().file.string() + ".part";
    std::error_code ignored; // A folder that was empty so far may have been cleared away.
    std::filesystem::create_directories(Wanted().file.parent_path(), ignored);
    // Opened to append, because "wb" would empty a file another request is still writing; it is
    // emptied once the lock is held. Waiting for the lock would stop the other transfers of this
    // thread too.
    file = std::fopen(name.c_str(), "ab");
    if (!file || flock(fileno(file), LOCK_EX | LOCK_NB) != 0 || ftruncate(fileno(file), 0) != 0) {
        fileError = errno;
        return false;
    }
    unfinishedFile = name;
    return true;
}

void Connection::CloseFile()
{
    // Closing writes out what is still buffered, so a full disk may show only here. The pointer is
    // cleared first, so a second call does nothing.
    if (file && std::fclose(std::exchange(file, nullptr)) != 0)
        fileError = errno;
}

void Connection::End(CURLcode code)
{
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    response.status = static_cast<int>(status);
    const char* redirect = nullptr;
    curl_easy_getinfo(handle, CURLINFO_REDIRECT_URL, &redirect);
    response.redirect = redirect ? redirect : "";
    // Files have no status; without this one HasSucceeded would be false.
    if (code == CURLE_OK && Wanted().address.starts_with("file:"))
        response.status = 200;
    if (code == CURLE_OK && !Wanted().file.empty() && !file)
        OpenFile(); // An empty answer is an empty file.
    CloseFile();

    // Comes before the library's code, which would only say that writing failed.
    if (fileError != 0)
        return End(fileError == ENOSPC || fileError == EDQUOT ? Failure::DiskFull : Failure::NotSaved,
            std::strerror(fileError));
    // A 404 for a download ends here as well: the server did answer, so failure stays None and the
    // words tell of the status. Those words also keep the other End from moving a file into place.
    if (code == CURLE_OK || code == CURLE_HTTP_RETURNED_ERROR)
        return End(Failure::None,
            response.HasSucceeded() ? ""
                                    : "The server answered with the status " + std::to_string(response.status) + ".");
    const bool isBrokenOff = code == CURLE_PARTIAL_FILE || code == CURLE_RECV_ERROR || code == CURLE_GOT_NOTHING;
    const bool isRefused = code == CURLE_URL_MALFORMAT || code == CURLE_UNSUPPORTED_PROTOCOL;
    End(code == CURLE_OPERATION_TIMEDOUT ? Failure::TimedOut
            : isRefused                  ? Failure::Refused
            : isBrokenOff                ? Failure::BrokenOff
                                         : Failure::NoAnswer,
        curl_easy_strerror(code));
}

void Connection::End(Failure failure, std::string error)
{
    CloseFile();
    if (!unfinishedFile.empty()) {
        std::error_code problem;
        if (failure == Failure::None && error.empty())
            std::filesystem::rename(unfinishedFile, Wanted().file, problem);
        else
            std::filesystem::remove(unfinishedFile, problem);
        if (problem && failure == Failure::None) {
            failure = Failure::NotSaved;
            error = problem.message();
        }
    }
    response.failure = failure;
    response.error = std::move(error);
    MainThread::Post(
        [transfer = transfer, response = std::move(response)]() mutable { transfer->Finish(std::move(response)); });
}

void Transfer::Finish(Response answer)
{
    response = std::move(answer);
    isDone = true;
    progressed = nullptr;
    // Taken out before the call, so it runs once and what it holds is freed afterwards. After Drop
    // there is none.
    if (const auto call = std::exchange(done, nullptr))
        call(response);
}

void Transfer::Cancel()
{
    isCancelled = true;
    WebThread::Instance().Wake();
}

void Transfer::Drop()
{
    done = nullptr;
    progressed = nullptr;
    Cancel();
}

Task<Response> Fetch(Request request)
{
    const TaskSource<Response> source;
    Send(std::move(request), [source](const Response& response) { source.Complete(response); });
    return source.Awaited();
}

std::string Escape(std::string_view text)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string escaped;
    // Goes byte by byte: "/" is 47, so 2 and 15, and becomes "%2F". The casts keep bytes above 127
    // from turning negative.
    for (const char character : text) {
        if (std::isalnum(static_cast<unsigned char>(character))
            || std::string_view("-._~").find(character) != std::string_view::npos)
            escaped += character;
        else
            escaped += {'%', digits[static_cast<unsigned char>(character) / 16],
                digits[static_cast<unsigned char>(character) % 16]};
    }
    return escaped;
}

bool IgnoringCase::operator()(std::string_view a, std::string_view b) const
{
    // Views have no end mark, hence the length. "ETag" and "etag" are one key; "Content" comes
    // before "Content-Type".
    const int order = strncasecmp(a.data(), b.data(), std::min(a.size(), b.size()));
    return order != 0 ? order < 0 : a.size() < b.size();
}

std::shared_ptr<Transfer> Send(
    Request request, std::function<void(const Response&)> done, std::function<void(float)> progressed)
{
    auto transfer = std::make_shared<Transfer>();
    transfer->done = std::move(done);
    transfer->tellsProgress = progressed != nullptr;
    transfer->progressed = std::move(progressed);
    const bool isRefused = HasLineBreak(request.method) || HasLineBreak(request.address)
        || std::any_of(request.headers.begin(), request.headers.end(),
            [](const auto& header) { return HasLineBreak(header.first) || HasLineBreak(header.second); });
    for (std::size_t blank = 0; (blank = request.address.find(' ', blank)) != std::string::npos;)
        request.address.replace(blank, 1, "%20");
    transfer->request = std::move(request);
    // Posted rather than called, so the handler runs after Send has returned. Otherwise the web
    // thread may read the request from Add on, so the fields are filled before it.
    if (isRefused)
        MainThread::Post([transfer] {
            transfer->Finish(
                {.failure = Failure::Refused, .error = "The request has a line break in its address or in a header."});
        });
    else
        WebThread::Instance().Add(transfer);
    return transfer;
}

} // namespace Engine::Web
