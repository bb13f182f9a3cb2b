/*
 * Answers HTTP requests on a loopback port from a thread of its own. The constructor opens the
 * port and starts Serve, which accepts one connection at a time and passes it to Talk; Talk reads
 * and records the request, then sends what AnswerTo chooses. The lock guards the recorded
 * requests, while conduct and isEnding are atomic, so a test can change them during an answer. The
 * silent connections belong to the server's thread until the destructor has joined it.
 */
#include "TestSupport/LocalServer.h"

#include <algorithm>
#include <arpa/inet.h>
#include <netinet/in.h>
#include <stdexcept>
#include <strings.h>
#include <sys/socket.h>
#include <unistd.h>
#include <utility>

namespace {

// The value of a header, empty when there is none.
std::string FindHeader(const std::string& head, const std::string& name)
{
    // Goes from line to line; after the last one the sum becomes head.size() and ends the loop.
    // Names match in any case. For "Content-Length: 5" the value begins at 14 + 1 and is " 5",
    // with its space, which strtoul skips.
    for (std::size_t line = 0; line < head.size(); line = std::min(head.find('\n', line), head.size() - 1) + 1) {
        if (strncasecmp(head.c_str() + line, name.c_str(), name.size()) == 0)
            return head.substr(line + name.size() + 1, head.find('\r', line) - line - name.size() - 1);
    }
    return {};
}

// Appends what has arrived, at most 4096 bytes. False when the other side has closed or the read
// fails, so callers can use it to end their loops.
bool Receive(int connection, std::string& text)
{
    char bytes[4096];
    const auto count = recv(connection, bytes, sizeof(bytes), 0);
    if (count > 0)
        text.append(bytes, static_cast<std::size_t>(count));
    return count > 0;
}

} // namespace

LocalServer::LocalServer(std::function<Answer(const Request&)> answer)
    : answer(std::move(answer))
    , listener(socket(AF_INET, SOCK_STREAM, 0))
{
    // The port stays 0, so the system picks a free one, and getsockname then tells which. Servers
    // of several tests do not collide this way.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof(address);
    auto* place = reinterpret_cast<sockaddr*>(&address);
    if (bind(listener, place, length) != 0 || listen(listener, 8) != 0 || getsockname(listener, place, &length) != 0)
        throw std::runtime_error("The local server cannot listen.");
    port = ntohs(address.sin_port);
    // Last of all, since Serve uses the listener and the other members as soon as it runs.
    thread = std::thread([this] { Serve(); });
}

LocalServer::~LocalServer()
{
    isEnding = true;
    // Wakes the thread when it waits in accept. The listener is closed only after the join, so its
    // number cannot be reused while the thread may still pass it to accept.
    shutdown(listener, SHUT_RDWR);
    thread.join();
    close(listener);
    for (const int connection : silentConnections)
        close(connection);
}

std::string LocalServer::Address(const std::string& path) const
{
    return "http://127.0.0.1:" + std::to_string(port) + path;
}

std::vector<LocalServer::Request> LocalServer::Requests() const
{
    std::scoped_lock guard(lock);
    return requests;
}

// While one answer is slow, further connections wait in the listener's queue.
void LocalServer::Serve()
{
    while (!isEnding) {
        const int connection = accept(listener, nullptr, nullptr);
        if (connection >= 0)
            Talk(connection);
    }
}

LocalServer::Answer LocalServer::AnswerTo(const Request& request) const
{
    using Engine::Bridge::Conduct;
    switch (conduct) {
    case Conduct::Late:
        for (int i = 0; i < 100 && !isEnding; i++) // A second, in which a test lives through minutes.
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        break;
    case Conduct::Silent:
        // Promises one byte and sends none: the head goes out with Content-Length 1, and the
        // connection stays open.
        return {.body = "?", .breaksOffAfter = 0, .fallsSilent = true};
    case Conduct::Failing:
        return {.status = 500, .body = "The server has failed."};
    case Conduct::Nonsense:
        // Status 200 with a body that is neither JSON nor UTF-8: the string is never closed, and
        // C3 begins a character of two bytes that does not go on.
        return {.body = "{\"\xC3"};
    default:
        break;
    }
    return answer(request);
}

void LocalServer::Talk(int connection)
{
    constexpr char secure = 0x16; // How such a greeting begins.
    std::string text;
    while (text.find("\r\n\r\n") == std::string::npos) {
        // A secure greeting is no HTTP, so its connection is closed before anything is recorded.
        if (!Receive(connection, text) || text.front() == secure) {
            close(connection);
            return;
        }
    }
    Request request;
    const auto headEnd = text.find("\r\n\r\n") + 4;
    const auto lineEnd = text.find("\r\n");
    const auto methodEnd = text.find(' ');
    request.method = text.substr(0, methodEnd);
    // For "GET /a?b HTTP/1.1" the method ends at 3 and the last space stands at 8, which leaves
    // the 4 characters "/a?b".
    request.path = text.substr(methodEnd + 1, text.rfind(' ', lineEnd) - methodEnd - 1);
    request.head = text.substr(lineEnd + 2, headEnd - lineEnd - 4);
    const auto length = std::strtoul(FindHeader(request.head, "Content-Length").c_str(), nullptr, 10);
    // Without a Content-Length the value is 0 and nothing more is read. If the client leaves
    // early, the request is kept with the part that came.
    while (text.size() < headEnd + length && Receive(connection, text)) { }
    request.body = text.substr(headEnd);
    {
        std::scoped_lock guard(lock);
        requests.push_back(request);
    }

    // Comes after the recording, so a request that gets no answer still shows in Requests().
    if (conduct == Engine::Bridge::Conduct::Throwing) {
        close(connection);
        return;
    }
    const Answer given = AnswerTo(request);
    // Gives the length of the whole body even when less is sent. With "hello" and breaksOffAfter 2
    // the client is promised 5 bytes and gets "he".
    std::string reply = "HTTP/1.1 " + std::to_string(given.status)
        + " Said\r\nConnection: close\r\nContent-Length: " + std::to_string(given.body.size()) + "\r\n";
    for (const std::string& header : given.headers)
        reply += header + "\r\n";
    reply += "\r\n";
    std::string body = given.body.substr(0, given.breaksOffAfter);
    // Without a pause the body goes out together with the head, and the emptied body leaves the
    // loop below nothing to do.
    if (given.pauseBeforeEachByte.count() == 0)
        reply += std::exchange(body, "");
    // MSG_NOSIGNAL turns a client that has hung up into a failed send; otherwise SIGPIPE could end
    // the whole test program.
    bool isHeard = send(connection, reply.data(), reply.size(), MSG_NOSIGNAL) >= 0;
    for (std::size_t i = 0; i < body.size() && isHeard && !isEnding; i++) {
        std::this_thread::sleep_for(given.pauseBeforeEachByte);
        isHeard = send(connection, &body[i], 1, MSG_NOSIGNAL) == 1;
    }
    if (given.fallsSilent)
        silentConnections.push_back(connection);
    else
        close(connection);
}
