#pragma once

#include "Core/Serialization/Json.h"
#include "CrossPromo/WaterfallSource/CachedRequests.h"
#include "Engine/Base/Task.h"
#include "Engine/Objects/Routine.h"
#include "Engine/Web/Web.h"

#include <memory>
#include <optional>
#include <string>

namespace Halvern::CrossPromo {

// One request to a server, repeated until there is an answer: in rounds of 30 seconds with ever longer pauses, and 30
// seconds between the rounds; after a lost GET twice as long each time. What a server refuses (a status from 400 to
// 499) is not repeated; one that fails itself gets half an hour. Make one for each request; what it waits for ends with
// it.
class NetworkHandler : public Engine::TaskOwner, public std::enable_shared_from_this<NetworkHandler> {
public:
    static std::shared_ptr<NetworkHandler> Make() { return std::make_shared<NetworkHandler>(); }

    // Has a query found no server, and nothing got an answer since? A lost GET does not count.
    static bool Offline();
    static void SetOffline(bool value);
    // The device has no network at all.
    static bool IsNetworkNotReachable();

    // Ends at the next round.
    void CancelRequests() { stopDownload = true; }

    // The answer's text; none when there is none. The route takes the place of the address's path. With `returnEarly`
    // it gives up as soon as no server can be reached. An address that makes no sense throws.
    //
    // "packaged:CrossPromo" stands for a server: its answers are files below that folder of the content, named after
    // the routes.
    template<class Payload>
    Engine::Task<std::optional<std::string>> SendJsonPostAsync(std::string serverUrl, const std::string& apiRoute,
        const Payload& payload, std::string logPrefix, bool returnEarly = false)
    {
        return SendPostAsync(serverUrl, apiRoute, Json::SerializeToString(payload), logPrefix, returnEarly);
    }
    template<class Payload>
    Engine::Task<std::optional<std::string>> SendJsonPostAsyncNoRetries(
        std::string serverUrl, const std::string& apiRoute, const Payload& payload, std::string logPrefix)
    {
        return SendPostOnceAsync(serverUrl, apiRoute, Json::SerializeToString(payload), logPrefix);
    }
    // True when the address accepted the call. One that found no server is called again after the next answer.
    Engine::Task<bool> SendGetAsync(std::string url, std::string logPrefix);

private:
    class Attempts;

    Engine::Task<std::optional<std::string>> SendPostAsync(
        std::string serverUrl, std::string apiRoute, std::string body, std::string logPrefix, bool returnEarly);
    Engine::Task<std::optional<std::string>> SendPostOnceAsync(
        std::string serverUrl, std::string apiRoute, std::string body, std::string logPrefix);
    static Engine::Routine CachedRequestsConsumerRoutine(std::shared_ptr<NetworkHandler> handler);

    bool stopDownload = false;
    CachedRequests cachedRequests;
};

} // namespace Halvern::CrossPromo
