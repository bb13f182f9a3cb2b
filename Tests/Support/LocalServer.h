#pragma once

#include "Engine/Bridge/Conduct.h"

#include <atomic>
#include <chrono>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A small web server on this machine's loopback address, for one test. One answer for each connection; secure ones are
// broken off.
class LocalServer {
public:
    struct Request {
        std::string method;
        std::string path; // With its query.
        std::string head; // All header lines, as they came.
        std::string body;
    };
    struct Answer {
        int status = 200;
        std::string body;
        std::vector<std::string> headers;
        // Ends the connection after so many bytes of the body, or falls silent there for the rest of the test.
        std::size_t breaksOffAfter = std::string::npos;
        bool fallsSilent = false;
        std::chrono::milliseconds pauseBeforeEachByte{0}; // Of the body.
    };

    // Called on the server's thread.
    explicit LocalServer(std::function<Answer(const Request&)> answer);
    ~LocalServer();

    // From the next request on, whatever its answer would be. A server that throws hangs up.
    void SetConduct(Engine::Bridge::Conduct newConduct) { conduct = newConduct; }

    std::string Address(const std::string& path = "/") const;
    std::vector<Request> Requests() const;

private:
    void Serve();
    void Talk(int connection);
    Answer AnswerTo(const Request& request) const;

    std::function<Answer(const Request&)> answer;
    int listener = -1;
    int port = 0;
    std::atomic<bool> isEnding = false;
    std::atomic<Engine::Bridge::Conduct> conduct = Engine::Bridge::Conduct::Good;
    mutable std::mutex lock;
    std::vector<Request> requests;
    std::vector<int> silentConnections;
    std::thread thread;
};
