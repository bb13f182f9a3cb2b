/*
 * Builds the address of a GET request from a route and sends it at most once. SendAsync wraps the
 * callback form of Send in a task, so both share the same path and logging. The transfer tells the
 * state: there is none before sending, then it runs, then it is done, and only then do the
 * answer's status, text and error count.
 */
#include "CrossPromo/WaterfallSource/ApiGetRequest.h"

#include "Core/Logging/Log.h"

#include <regex>
#include <stdexcept>

namespace Halvern::CrossPromo {
namespace {

constexpr const char* LOGPrefix = "[ApiConnector]";

} // namespace

std::string Route::Build() const
{
    // Matches a name together with its braces, which is why the keys of Parameters have them too.
    // Static, so the expression is compiled only once.
    static const std::regex place("\\{\\w+\\}");
    std::string path;
    auto rest = Pattern.cbegin();
    for (std::sregex_iterator found(Pattern.begin(), Pattern.end(), place), end; found != end; ++found) {
        // For "api/Whitelists/{productId}" this appends "api/Whitelists/", then the value, and
        // moves rest behind the place. The search runs over Pattern alone, so braces within a
        // value are not filled in.
        path.append(rest, (*found)[0].first);
        path += Parameters.at(found->str());
        rest = (*found)[0].second;
    }
    return path.append(rest, Pattern.cend());
}

// The route is built here, so a place without a value throws before anything can be sent. The
// slash between the parts is added, so url is expected without one at its end.
ApiGetRequest::ApiGetRequest(const std::string& url, const Route& route, Headers headers)
    : request{.address = url + "/" + route.Build(), .headers = std::move(headers)}
{
}

ApiGetRequest::~ApiGetRequest()
{
    // The callback given to the transfer holds a bare pointer to this object, which is about to
    // go.
    if (transfer)
        transfer->Drop();
}

int ApiGetRequest::Timeout() const
{
    return static_cast<int>(std::chrono::duration_cast<std::chrono::seconds>(request.timeout).count());
}

void ApiGetRequest::SetTimeout(int value)
{
    if (value < 0)
        throw std::out_of_range("A request cannot end before it begins: value");
    request.timeout = std::chrono::seconds(value);
}

Engine::Task<> ApiGetRequest::SendAsync()
{
    const Engine::TaskSource<> source;
    // For a request that was sent before, the task completes at once, even if the answer is still
    // on its way.
    if (WarnWhenSent())
        source.Complete();
    else
        Send([source](ApiGetRequest&) { source.Complete(); });
    return source.Awaited();
}

void ApiGetRequest::Send(std::function<void(ApiGetRequest&)> callback)
{
    if (!callback)
        throw std::invalid_argument("Cannot be null:requestCallback");
    if (WarnWhenSent()) {
        if (IsDone())
            callback(*this);
        return;
    }
    transfer = Engine::Web::Send(request, [this, callback](const auto&) {
        // Called for its logging as well: it writes the error of a failed request itself. The
        // callback below comes after success and failure alike.
        if (RequestSucceeded())
            Log::InfoFormat("{0} Api get request succeeded with code {1}. Full Url: {2}.", LOGPrefix, ResponseCode(),
                request.address);
        callback(*this);
    });
}

bool ApiGetRequest::WarnWhenSent() const
{
    if (IsSent())
        Log::WarningFormat("{0} Request has already been sent. To see if the request has been finished check {1} "
                           "property.",
            LOGPrefix, "IsDone");
    // True tells the caller to stop, as another transfer would take the place of the first.
    return IsSent();
}

bool ApiGetRequest::RequestSucceeded() const
{
    // Has to be asked first: before sending there is no transfer to look into. After it, a failed
    // connection is told apart from an answer that carries an error.
    if (!IsDone())
        Log::ErrorFormat("{0} Request has not finished yet.", LOGPrefix);
    else if (transfer->Answer().failure != Engine::Web::Failure::None)
        Log::ErrorFormat("{0} A connection error occured during a network call. Error: {1}", LOGPrefix, Error());
    else if (!HasSucceeded())
        Log::ErrorFormat("{0} The request succeeded in communicating with the server, but received an error defined by "
                         "connection protocol. Error: {1}.",
            LOGPrefix, Error());
    return HasSucceeded();
}

} // namespace Halvern::CrossPromo
