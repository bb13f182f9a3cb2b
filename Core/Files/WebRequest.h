#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Web/Web.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::Web {

// What a request carries: in its body, or at the end of its address.
struct WebRequestPayload {
    std::string payload;
    std::string contentType;
    std::string defaultMethod = "POST";
    bool attachToUri = false;
};

namespace UrlEncodedPayload {

// "?a=1%202&b=x", in the order given.
WebRequestPayload CreateFromDictionary(const std::vector<std::pair<std::string, std::string>>& parameters);

} // namespace UrlEncodedPayload

struct WebResponse {
    bool success = false; // A server answered, and with no error.
    int code = 0;         // The status, 0 when no server answered.
    std::string message;  // What went wrong.
    std::string text;     // The answer's body, also that of an error.
};

// One request to a server; it can be sent again once it has ended. Events and callback come on the main thread. When it
// is destroyed, nothing comes any more; it may be destroyed in the callback and in Executed.
class WebRequest {
public:
    explicit WebRequest(std::string url, WebRequestPayload payload = UrlEncodedPayload::CreateFromDictionary({}));
    WebRequest(const WebRequest&) = delete;
    WebRequest& operator=(const WebRequest&) = delete;
    ~WebRequest();

    std::string url;
    WebRequestPayload payload;
    std::string contentType; // This and the method are the payload's at first.
    std::string method;
    int timeout = 10'000;      // Milliseconds.
    std::string authorization; // Sent as a header of that name when it is not empty.
    bool automaticDecompression = false;
    bool allowsLocalFiles = false; // Addresses that begin with "file:". Never for one that came from a server.

    Engine::Event<> Succeeded;
    Engine::Event<> Failed;
    Engine::Event<> Executed; // After either.

    std::string FullUrl() const;
    // A header with a line break in it makes the request fail.
    void SetRequestHeader(const std::string& name, std::string value) { customHeaders[name] = std::move(value); }
    // A request that is under way ends unheard.
    void Send(std::function<void()> callback = {});
    // It still ends with its events, as failed.
    void Abort();

    bool Sent() const { return transfer != nullptr; }
    bool HasResponse() const { return transfer && transfer->IsDone(); }
    const WebResponse& Response() const { return response; }
    std::optional<std::string> GetResponseHeader(const std::string& name) const;

private:
    void End(const Engine::Web::Response& answer);

    Engine::Web::Headers customHeaders;
    std::shared_ptr<Engine::Web::Transfer> transfer;
    std::function<void()> sendCallback;
    WebResponse response;
};

} // namespace Halvern::Web
