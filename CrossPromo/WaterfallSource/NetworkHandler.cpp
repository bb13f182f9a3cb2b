/*
 * Sends JSON POSTs and plain GETs as coroutines that try again until an answer, a refusal, a
 * cancellation or lasting server errors end them. The repeating calls loop on Attempts::Next,
 * which does the waiting and decides when to stop, while the loop body judges each response and
 * reports a server's own error back through OnServerError. A POST to a "packaged:" address is
 * answered from a file and skips the loop. Whether a server could be reached is kept in the World,
 * outside any one handler. GETs that found no server wait in cachedRequests, and an answered GET
 * starts a routine that sends them one after another.
 */
#include "CrossPromo/WaterfallSource/NetworkHandler.h"

#include "Core/Files/FileUtility.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "CrossPromo/Tracking/TrackingEvents.h"
#include "CrossPromo/WaterfallSource/PackagedFile.h"
#include "CrossPromo/WaterfallSource/WebAddress.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/Clock.h"
#include "Engine/Objects/World.h"

#include <chrono>
#include <stdexcept>

namespace Halvern::CrossPromo {
namespace {

using Engine::Web::Failure;
using Engine::Web::Response;

// Longer than a whole round of 30 seconds, so a single exchange that times out uses up its round.
constexpr std::chrono::seconds LongestExchange{100};

struct Connectivity {
    bool isOffline = false;
};

// There would be no other answer another time: the address makes no sense, or the answer is too large to be kept.
bool IsHopeless(Failure failure)
{
    return failure == Failure::Refused || failure == Failure::NotSaved;
}

bool IsClientError(int status)
{
    return status >= 400 && status < 500;
}

std::optional<std::string> ReadPackagedAnswer(const std::string& path, const std::string& logPrefix)
{
    // A packaged answer counts as a server that was reached, so the flag is cleared even when the
    // file turns out to be missing.
    NetworkHandler::SetOffline(false);
    auto answer = Utility::FileUtility::ReadTextFile(path, Utility::TargetDirectory::Global);
    if (!answer)
        Log::InfoFormat("{0} No answer to this request comes with the game: {1}", logPrefix, path);
    return answer;
}

// Redirects are not followed, so a status such as 302 comes back to the caller: SendPostAsync
// tries again after it, SendPostOnceAsync gives up.
Engine::Web::Request JsonPost(std::string address, std::string body)
{
    return {.address = std::move(address),
        .method = "POST",
        .headers = {{"Content-Type", "application/json"}},
        .body = std::move(body),
        .timeout = LongestExchange,
        .followsRedirects = false};
}

} // namespace

bool NetworkHandler::Offline()
{
    return Engine::World::Current().Room<Connectivity>().isOffline;
}

void NetworkHandler::SetOffline(bool value)
{
    Engine::World::Current().Room<Connectivity>().isOffline = value;
}

bool NetworkHandler::IsNetworkNotReachable()
{
    return Engine::Application::NetworkReachability() == Engine::Reachability::None;
}

// Says when to try, and when to stop.
class NetworkHandler::Attempts : public Engine::TaskOwner {
public:
    Attempts(const NetworkHandler& handler, std::string logPrefix, float coolOffGrowth = 1)
        : handler(handler)
        , logPrefix(std::move(logPrefix))
        , coolOffGrowth(coolOffGrowth)
    {
    }

    int Count() const { return count; }
    // During an attempt this is the pause that would follow it: 0.5 seconds in the first, 1 in the
    // second, as Next doubles it right after waiting.
    float RetryDelay() const { return retryDelay; }
    // The server has answered, but with an error of its own.
    void OnServerError() { nonConnectivityFailureEncountered = true; }

    // Waits until the next one is due. False when there is to be none.
    Engine::Task<bool> Next()
    {
        // With failures that take no time, the attempts of a round start at 0, 0.5, 1.5, 3.5, 7.5
        // and 15.5 seconds. The next pause of 16 ends at 31.5, past the window of 30, so the round
        // closes after six.
        if (count > 0) {
            co_await Engine::Delay(retryDelay);
            retryDelay *= 2;
        } else if (!BeginRound()) {
            co_return false;
        }
        // Checked after the pause and in real time, so the exchanges themselves count too.
        // BeginRound moves roundStart to the present, which is what ends this loop after a
        // cool-off.
        while (Engine::Clock::RealTime() - roundStart >= retryTimeWindow) {
            // A round that saw a server error is the last one. Mere loss of connection leads to a
            // cool-off and a new round, with no limit on how many.
            if (nonConnectivityFailureEncountered) {
                Log::ErrorFormat("{0} Could not retrieve data from the server after {1} attempts. No further attempts "
                                 "will be made.",
                    logPrefix, count);
                co_return false;
            }
            Log::InfoFormat("{0} Could not retrieve data from the server after {1} attempts. Waiting {2} seconds to "
                            "try again.",
                logPrefix, count, coolOffDelay);
            co_await Engine::Delay(coolOffDelay);
            // A growth of 1 keeps the pause at 30 seconds; 2 makes it 30, 60, 120 and so on.
            coolOffDelay *= coolOffGrowth;
            if (!BeginRound())
                co_return false;
        }
        // Stretches the round under way to half an hour, counted from its start and not from the
        // error.
        if (nonConnectivityFailureEncountered)
            retryTimeWindow = 1800;
        count++;
        co_return true;
    }

private:
    bool BeginRound()
    {
        // stopDownload is read here and not between the attempts of a round, so a round under way
        // goes on after a cancellation.
        if (handler.stopDownload) {
            Log::InfoFormat("{0} The request has been cancelled.", logPrefix);
            return false;
        }
        // Resets what belongs to one round. coolOffDelay is left alone, or it could not grow from
        // round to round.
        roundStart = Engine::Clock::RealTime();
        retryDelay = 0.5f;
        count = 0;
        nonConnectivityFailureEncountered = false;
        return true;
    }

    // A reference, so the handler has to outlive this object.
    const NetworkHandler& handler;
    std::string logPrefix;
    float coolOffGrowth;        // After each round.
    float retryTimeWindow = 30; // All in seconds.
    float coolOffDelay = 30;
    float retryDelay = 0.5f;
    double roundStart = 0;
    int count = 0; // In this round.
    bool nonConnectivityFailureEncountered = false;
};

// The strings are taken by value because the coroutine goes on after its caller's arguments may be
// gone.
Engine::Task<std::optional<std::string>> NetworkHandler::SendPostAsync(
    std::string serverUrl, std::string apiRoute, std::string body, std::string logPrefix, bool returnEarly)
{
    const std::string shownBody = WithoutAdvertisingId(body);
    Log::InfoFormat("{0} Sent at {1}, payload -> {2}.", logPrefix, serverUrl, shownBody);
    // Comes before WithPath because a packaged address is not one of the web.
    // "packaged:CrossPromo" with a route "/x" looks for "CrossPromo/x.json".
    if (const auto packaged = FindPackagedFile(serverUrl + apiRoute + ".json"))
        co_return ReadPackagedAnswer(*packaged, logPrefix);
    const std::string address = WebAddress::WithPath(serverUrl, apiRoute);

    Attempts attempts(*this, logPrefix);
    while (co_await attempts.Next()) {
        if (attempts.Count() > 1)
            Log::InfoFormat("{0} Querying {1} on retry attempt {2}.", logPrefix, address, attempts.Count());
        // The identifier is filled in for each attempt and not once before the loop, since the
        // attempts can lie minutes apart.
        const Response response = co_await Engine::Web::Fetch(JsonPost(address, WithPresentAdvertisingId(body)));
        // Nothing is awaited between setting the flag and reading it below, so the test is about
        // this very response.
        SetOffline(response.failure != Failure::None);
        if (Offline()) {
            if (IsHopeless(response.failure)) {
                Log::WarningFormat("{0} Unknown error: {1}.", logPrefix, response.error);
                co_return std::nullopt;
            }
            if (response.failure == Failure::TimedOut)
                Log::InfoFormat("{0} The request has timed out.", logPrefix);
            else
                Log::InfoFormat("{0} No connection to the server.", logPrefix);
            if (returnEarly)
                co_return std::nullopt;
            continue;
        }
        // Has to come before the test for success, or a 204 could be handed on as an answer with
        // empty text.
        if (response.status == 204) {
            Log::InfoFormat("{0} Queue request was successful, but no content has been received.", logPrefix);
            co_return std::nullopt;
        }
        if (response.HasSucceeded()) {
            Log::InfoFormat("{0} JSON RESPONSE {1}", logPrefix, WithoutAdvertisingId(response.body));
            co_return response.body;
        }
        if (IsClientError(response.status)) {
            Log::ErrorFormat("{0} Request failed with status code {1}. No retry attempts will be made. Request "
                             "sent:{2}. Response received:{3}",
                logPrefix, response.status, shownBody, response.body);
            co_return std::nullopt;
        }
        // Marking the error gives the round half an hour and makes it the last. The other statuses
        // that get here leave no mark, so after them rounds go on with cool-offs between.
        if (response.status >= 500) {
            attempts.OnServerError();
            Log::ErrorFormat("{0} Request failed with status code {1}. This failure is eligible for retry attempts. "
                             "Request sent:{2}. Response received:{3}. Waiting {4} seconds to retry.",
                logPrefix, response.status, shownBody, response.body, attempts.RetryDelay());
        } else {
            Log::WarningFormat("{0} Could not fetch data from server on attempt {1}. Http return code: {2}. Waiting "
                               "{3} seconds to retry.",
                logPrefix, attempts.Count(), response.status, attempts.RetryDelay());
        }
    }
    co_return std::nullopt;
}

// Tries once, and every failure ends in a log line and none. It leaves the offline flag as it was
// and does not look for packaged files.
Engine::Task<std::optional<std::string>> NetworkHandler::SendPostOnceAsync(
    std::string serverUrl, std::string apiRoute, std::string body, std::string logPrefix)
{
    const Response response =
        co_await Engine::Web::Fetch(JsonPost(WebAddress::WithPath(serverUrl, apiRoute), std::move(body)));
    if (response.HasSucceeded())
        co_return response.body;
    if (response.failure == Failure::TimedOut)
        Log::WarningFormat("{0} The request has timed out.", logPrefix);
    else if (response.failure != Failure::None)
        Log::InfoFormat("{0} No connection to the server.", logPrefix);
    else if (response.status >= 500)
        Log::WarningFormat(
            "{0} Request failed due to server error {1} Status code {2}", logPrefix, response.body, response.status);
    else if (IsClientError(response.status))
        Log::ErrorFormat(
            "{0} Request failed due to request error {1} Status code {2}", logPrefix, response.body, response.status);
    else
        Log::ErrorFormat(
            "{0} Request failed due to unknown error {1} Status code {2}", logPrefix, response.body, response.status);
    co_return std::nullopt;
}

Engine::Task<bool> NetworkHandler::SendGetAsync(std::string url, std::string logPrefix)
{
    // Tested before the first attempt, so that such an address does not get into cachedRequests.
    if (!WebAddress::IsValid(url))
        throw std::invalid_argument("Not the address of a web page: " + url);
    Attempts attempts(*this, logPrefix, 2);
    while (co_await attempts.Next()) {
        const Response response =
            co_await Engine::Web::Fetch({.address = WithPresentAdvertisingId(url), .timeout = LongestExchange});
        if (IsHopeless(response.failure))
            throw std::invalid_argument(response.error);
        if (response.failure != Failure::None) { // Something may keep the device from this one server alone.
            // The address is kept as it was passed in, without the identifier that went into the
            // fetch, so that RemoveRequest below is given the same text.
            cachedRequests.AddRequest(url);
            if (response.failure == Failure::TimedOut)
                Log::WarningFormat("{0} The request has timed out.", logPrefix);
            else
                Log::Info("No connection to the server.");
            continue;
        }
        SetOffline(false);
        cachedRequests.RemoveRequest(url);
        // Any answer will do, even a server error, since it shows that the network works.
        // shared_from_this needs a handler that a shared_ptr owns, as Make gives; the routine's
        // copy keeps it alive.
        if (Vantor::IStagehandHostService* host = Core::StagehandHost())
            host->StartRoutine(CachedRequestsConsumerRoutine(shared_from_this()));
        // A status from 400 to 499 gives false without another attempt, while redirects count as
        // accepted.
        if (response.status < 500)
            co_return response.status < 400;
        attempts.OnServerError();
    }
    co_return false;
}

// Takes one stored address. When its call is answered, SendGetAsync starts this routine again, so
// the store empties one by one; a call that finds no server puts its address back.
Engine::Routine NetworkHandler::CachedRequestsConsumerRoutine(std::shared_ptr<NetworkHandler> handler)
{
    const auto url = handler->cachedRequests.ConsumeRequest();
    if (!url)
        co_return;
    co_await handler->SendGetAsync(*url, "[Cached]");
    co_await Engine::RealSeconds{0.5};
}

} // namespace Halvern::CrossPromo
