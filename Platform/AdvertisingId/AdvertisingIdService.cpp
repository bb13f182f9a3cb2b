/*
 * Lets callers share one open request to the platform and ends it by an answer, an exception or
 * ten seconds of silence. Whichever comes first empties the request, so the next call asks afresh.
 * The cached status follows along and is announced through an event when it changes.
 */
#include "Platform/AdvertisingId/AdvertisingIdService.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

#include <stdexcept>
#include <utility>

namespace Halvern::Privacy {

Engine::Task<AdvertisingIdInfo> AdvertisingIdService::GetAdvertisingIdInfoAsync()
{
    Log::InfoFormat("{0}::GetAdvertisingIdInfo", Engine::DynamicTypeOf(typeid(*this))->ShortName());
    if (request)
        return request->Awaited();
    // Opened before the fetch, so that an answer arriving during it finds a request to complete.
    // The local copy is needed because the request may be gone by the return.
    const Engine::Task<AdvertisingIdInfo> answer = request.emplace().Awaited();
    try {
        FetchAdvertisingIdInfo();
        EndWithoutAnswer(answer);
    } catch (...) {
        Fail(std::current_exception());
    }
    return answer;
}

Engine::Task<> AdvertisingIdService::EndWithoutAnswer(Engine::Task<AdvertisingIdInfo> answer)
{
    constexpr double longestSilence = 10; // Seconds; nobody is asked.
    co_await Engine::Delay(longestSilence);
    // Each timer looks at its own request. If that was answered after 2 seconds and another opened
    // at 5, the timer ending at 10 leaves the newer one alone.
    if (!answer.IsDone())
        Fail(std::make_exception_ptr(std::runtime_error("The platform does not tell the advertising identifier.")));
}

void AdvertisingIdService::Fail(std::exception_ptr problem)
{
    const auto failed = std::exchange(request, {});
    if (!cachedAdvertisingIdInfo) { // Or those who wait to know whether it is allowed would do so forever.
        cachedAdvertisingIdInfo = {.ConsentStatus = ConsentStatus::Unavailable};
        consentStatusChanged.Raise(ConsentStatus::Unavailable);
    }
    if (failed)
        failed->Fail(std::move(problem));
}

ConsentStatus AdvertisingIdService::GetCachedConsentStatus() const
{
    return cachedAdvertisingIdInfo ? cachedAdvertisingIdInfo->ConsentStatus : ConsentStatus::Unknown;
}

void AdvertisingIdService::OnAdvertisingIdInfoReceived(const AdvertisingIdInfo& info)
{
    Log::InfoFormat("{0}::OnAdvertisingIdInfoReceived AdvertisingIdInfo.ConsentStatus: {1} AdvertisingIdInfo.Id: {2}",
        Engine::DynamicTypeOf(typeid(*this))->ShortName(), info.ConsentStatus, info.Id.empty() ? "(none)" : "(known)");
    // An empty cache also reads as Unknown, so the second test lets a first answer of Unknown be
    // stored and announced.
    if (GetCachedConsentStatus() != info.ConsentStatus || !cachedAdvertisingIdInfo) {
        cachedAdvertisingIdInfo = info;
        consentStatusChanged.Raise(info.ConsentStatus);
    }
    if (const auto answered = std::exchange(request, {}))
        answered->Complete(info);
}

} // namespace Halvern::Privacy
