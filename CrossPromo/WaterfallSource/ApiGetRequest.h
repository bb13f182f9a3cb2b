#pragma once

#include "Core/Serialization/Json.h"
#include "Engine/Base/Task.h"
#include "Engine/Web/Web.h"

#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>

namespace Halvern::CrossPromo {

// A path with places to fill in: "api/Whitelists/{productId}" and {"{productId}", "com.example.kites"}.
struct Route {
    std::string Pattern;
    std::map<std::string, std::string> Parameters; // By place, with its braces.

    // Throws std::out_of_range for a place without a value.
    std::string Build() const;
    std::string ToString() const { return Build(); }
};

// One question to an endpoint of the cross-promotion server, sent once. What goes wrong is logged.
class ApiGetRequest {
public:
    using Headers = Engine::Web::Headers;

    ApiGetRequest(const std::string& url, const Route& route, Headers headers = {});
    ApiGetRequest(const ApiGetRequest&) = delete;
    ApiGetRequest& operator=(const ApiGetRequest&) = delete;
    ~ApiGetRequest();

    bool HasSucceeded() const { return IsDone() && transfer->Answer().HasSucceeded(); }
    bool IsSent() const { return transfer != nullptr; }
    bool IsDone() const { return transfer && transfer->IsDone(); }
    int ResponseCode() const { return IsDone() ? transfer->Answer().status : 0; }
    float Progress() const { return transfer ? transfer->Progress() : 0; } // 0 to 1.
    std::string Error() const { return IsDone() ? transfer->Answer().error : ""; }
    std::string Text() const { return IsDone() ? transfer->Answer().body : ""; }
    const Headers& RequestHeaders() const { return request.headers; }

    // Seconds, 0 for no limit. Throws std::out_of_range below that.
    int Timeout() const;
    void SetTimeout(int value);

    Engine::Task<> SendAsync();
    // When it has been sent before, the callback comes only if it is done. Throws std::invalid_argument without one.
    void Send(std::function<void(ApiGetRequest&)> callback);
    bool RequestSucceeded() const;

private:
    bool WarnWhenSent() const;

    Engine::Web::Request request;
    std::shared_ptr<Engine::Web::Transfer> transfer;
};

// One whose answer is a described type, as JSON.
template<class T>
class JsonApiGetRequest : public ApiGetRequest {
public:
    JsonApiGetRequest(const std::string& url, const Route& route, Headers additionalRequestHeaders = {})
        : ApiGetRequest(url, route, WithAccept(std::move(additionalRequestHeaders)))
    {
    }

    // As T is by itself until it has succeeded.
    T Data() const
    {
        const auto data = HasSucceeded() ? Json::DeserializeFromString<T>(Text()) : nullptr;
        return data ? *data : T();
    }

    Engine::Task<T> SendAsync()
    {
        co_await ApiGetRequest::SendAsync();
        co_return Data();
    }
    void Send(std::function<void(const T&)> callback)
    {
        if (!callback)
            throw std::invalid_argument("Cannot be null:callback");
        ApiGetRequest::Send([this, callback = std::move(callback)](ApiGetRequest&) { callback(Data()); });
    }

private:
    static Headers WithAccept(Headers headers)
    {
        headers.try_emplace("accept", "application/json");
        return headers;
    }
};

} // namespace Halvern::CrossPromo
