/*
 * Has a provider load an ad and waits until it answers, the time runs out or the wait is
 * cancelled. The outcome is read from the provider's readiness afterwards, not from what ended the
 * wait. The other overloads add the configured timeout or turn the result into a provider pointer.
 * The provider must outlive the wait, since it is asked again at the end.
 */
#include "Core/Advertisements/AdvertisementsExtensions.h"

#include "Core/Advertisements/AdvertisementsConfigNode.h"
#include "Core/Application/TimeTracker.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Text/ClassName.h"

#include <limits>
#include <utility>

namespace Halvern::Advertisements {
namespace {

double SecondsOf(std::int64_t timeoutMs)
{
    // Cast before dividing, so 1500 gives 1.5 and not 1. -1 waits without limit.
    return timeoutMs == -1 ? std::numeric_limits<double>::infinity() : static_cast<double>(timeoutMs) / 1000;
}

// Done with the provider's next answer. Only the handler owes it: a function that waits for it and held its source
// would keep itself alive once nobody can answer any more.
std::pair<Engine::Task<>, Engine::Subscription> AnswerOf(IAdUnitProviderBase& provider)
{
    const Engine::TaskSource<> answer;
    return {answer.Awaited(), provider.StateChanged().Subscribe([answer](AdState state) {
                // Any other state ends the wait, good or bad; the caller finds out which by asking
                // IsReady.
                if (state != AdState::Preparing && state != AdState::Default)
                    answer.Complete();
            })};
}

} // namespace

// The placement is taken by value because the coroutine may outlive the caller's string. A
// provider that is ready already isn't asked to prepare again.
Engine::Task<bool> AdvertisementsExtensions::PrepareOrTimeout(
    IAdUnitProviderBase* provider, std::string placement, std::int64_t timeoutMs, Engine::Cancellation cancellation)
{
    if (!provider)
        co_return false;
    if (IsReady(provider))
        co_return true;

    const Utility::TimeTracker tracker;
    const std::string name = ClassName(*provider);
    Log::InfoFormat("[Advertisements : {0}] Calling Prepare on {1} with timeout={2} {3}", "PrepareOrTimeout", name,
        timeoutMs, TimeSinceStartup());
    bool hasAnswered = false;
    try {
        // Subscribed before Prepare, since a provider may answer within that call; the answer
        // would be missed otherwise and the wait would run to its timeout.
        const auto [answered, answering] = AnswerOf(*provider);
        provider->Prepare(placement);
        // Cancelling concerns the delay alone; the provider isn't told to stop loading.
        co_await Engine::FirstOf(answered, Engine::Delay(SecondsOf(timeoutMs), cancellation));
        hasAnswered = answered.IsDone();
    } catch (...) {
        Log::ErrorFormat("[Advertisements:PrepareOrTimeout] Exception: {0}", Exceptions::Current());
        // The exception ends here, and the provider's readiness still decides.
        co_return IsReady(provider);
    }

    // Asked before the cancellation and the timeout, so a provider that got ready at the last
    // moment counts.
    if (IsReady(provider)) {
        Log::InfoFormat("[Advertisements:{0}] Prepare SUCCESS, provider: {1} is ready after {2} {3}",
            "PrepareOrTimeout", name, tracker, TimeSinceStartup());
        co_return true;
    }
    // These branches differ only in what they log.
    if (cancellation.IsRequested()) {
        Log::InfoFormat("[Advertisements : {0}] Cancellation requested, provider: {1} {2}", "PrepareOrTimeout", name,
            TimeSinceStartup());
    } else if (hasAnswered) {
        Log::InfoFormat("[Advertisements:{0}] Prepare FAILED for {1}, state:{2} after {3} {4}.", "PrepareOrTimeout",
            name, Ask(provider, &IAdState::State), tracker, TimeSinceStartup());
    } else {
        Log::InfoFormat("[Advertisements:{0}] Prepare TIMEOUT {1}ms passed for provider: {2} {3} IsReady=false (took "
                        "{4})",
            "PrepareOrTimeout", timeoutMs, name, TimeSinceStartup(), tracker);
    }
    co_return false;
}

Engine::Task<bool> AdvertisementsExtensions::PrepareOrTimeout(
    IAdUnitProviderBase* provider, std::string placement, Engine::Cancellation cancellation)
{
    // The timeout is read when this is called, not when the wait begins.
    return PrepareOrTimeout(
        provider, std::move(placement), AdvertisementsConfigNode::Current().timeoutPrepareAfterMs, cancellation);
}

Engine::Task<IAdUnitProviderBase*> AdvertisementsExtensions::PrepareAsync(
    IAdUnitProviderBase* provider, std::string placement, Engine::Cancellation cancellation)
{
    // The awaited bool is the condition: null stands for a failure, a timeout or no provider.
    co_return co_await PrepareOrTimeout(provider, std::move(placement), cancellation) ? provider : nullptr;
}

std::string AdvertisementsExtensions::TimeSinceStartup()
{
    return Format("(Realtime={0:.2f}s)", Engine::Clock::RealTime());
}

} // namespace Halvern::Advertisements
