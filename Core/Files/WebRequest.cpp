/*
 * Builds a request from an address, a payload and settings, sends it and reports its end. Send
 * reads the public fields at that moment, so later changes count only for the next Send. The
 * answer comes back through End, which fills the response before it raises an event.
 */
#include "Core/Files/WebRequest.h"

namespace Halvern::Web {

WebRequestPayload UrlEncodedPayload::CreateFromDictionary(
    const std::vector<std::pair<std::string, std::string>>& parameters)
{
    std::string query;
    for (const auto& [name, value] : parameters)
        query += (query.empty() ? "?" : "&") + Engine::Web::Escape(name) + "=" + Engine::Web::Escape(value);
    return {std::move(query), "application/x-www-form-urlencoded", "GET", true};
}

// The content type and method are read from the payload member, which must stay declared before
// them.
WebRequest::WebRequest(std::string url, WebRequestPayload given)
    : url(std::move(url))
    , payload(std::move(given))
    , contentType(payload.contentType)
    , method(payload.defaultMethod)
{
}

WebRequest::~WebRequest()
{
    if (transfer)
        transfer->Drop();
}

std::string WebRequest::FullUrl() const
{
    if (!payload.attachToUri || payload.payload.empty())
        return url;
    // A second "?" is avoided: "page?x=1" with "?a=b" becomes "page?x=1&a=b".
    const bool continues = payload.payload.front() == '?' && url.find('?') != std::string::npos;
    return continues ? url + "&" + payload.payload.substr(1) : url + payload.payload;
}

void WebRequest::Send(std::function<void()> callback)
{
    // Dropped first, or the earlier answer could reach End and use up the new callback.
    if (transfer)
        transfer->Drop();
    sendCallback = std::move(callback);

    Engine::Web::Request request{
        .address = FullUrl(), .allowsLocalFiles = allowsLocalFiles, .method = method, .headers = customHeaders};
    // This keeps a Content-Type from SetRequestHeader, while a non-empty authorization replaces a
    // custom one.
    request.headers.emplace("Content-Type", contentType);
    if (!authorization.empty())
        request.headers["Authorization"] = authorization;
    if (!payload.attachToUri)
        request.body = payload.payload;
    request.timeout = std::chrono::milliseconds(timeout);
    request.acceptsCompressed = automaticDecompression;
    transfer = Engine::Web::Send(std::move(request), [this](const Engine::Web::Response& answer) { End(answer); });
}

void WebRequest::Abort()
{
    if (transfer)
        transfer->Cancel();
}

std::optional<std::string> WebRequest::GetResponseHeader(const std::string& name) const
{
    if (!HasResponse())
        return std::nullopt;
    const auto& headers = transfer->Answer().headers;
    const auto found = headers.find(name);
    return found == headers.end() ? std::nullopt : std::optional(found->second);
}

void WebRequest::End(const Engine::Web::Response& answer)
{
    response = {answer.HasSucceeded(), answer.status, answer.error, answer.body};
    // Taken out before the events, since a listener may send again with another callback, or
    // destroy this in Executed.
    const auto callback = std::exchange(sendCallback, {});
    (response.success ? Succeeded : Failed).Raise();
    Executed.Raise();
    if (callback)
        callback();
}

} // namespace Halvern::Web
