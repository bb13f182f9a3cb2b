/*
 * Asks the remote configuration for one whole number and keeps it for the selections. Fetch moves
 * the state from Unknown to Fetching; the callbacks in FetchNow move it on to Final, or back to
 * Unknown when another try is allowed. Either way they complete the shared answer, for which
 * Fetched waits.
 */
#include "Advertisements/Selectors/RemoteTimeout.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Engine/Objects/World.h"

#include <charconv>

namespace Halvern::Advertisements::Selectors {
namespace {

constexpr const char* TimeoutFirebaseKey = "mediation_timeout";
constexpr double LongestWait = 15; // Seconds. The services may never become ready.

int ReadTimeout(const Firebase::RemoteValues& values)
{
    const auto found = values.find(TimeoutFirebaseKey);
    if (found == values.end()) {
        Log::InfoFormat("[PatternSelector] key not present in firebase config {0}", TimeoutFirebaseKey);
        return 0;
    }
    const std::string& text = found->second;
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The number must fill the whole text: "45000" counts, while "45000ms" stops before the end
    // and gives 0, like a missing key.
    if (error == std::errc() && end == text.data() + text.size())
        return value;
    Log::WarningFormat("[PatternSelector] failed parsing to int : \"{0}\"", text);
    return 0;
}

} // namespace

RemoteTimeout& RemoteTimeout::Current()
{
    return Engine::World::Current().Room<RemoteTimeout>();
}

void RemoteTimeout::Fetch()
{
    if (state != State::Unknown)
        return;
    Core::Try<Firebase::IFirebaseRemoteConfigService>([this](auto& service) {
        const bool isReady = service.IsRemoteConfigInitialized();
        if (!isReady)
            initialization = service.FirebaseRemoteConfigInitializedSuccessful().Subscribe([this] { FetchNow(true); });
        // Set before asking, since an answer that comes at once changes the state again. The
        // answer is renewed because an earlier failed try has completed the old one.
        state = State::Fetching;
        answer = {};
        if (isReady)
            FetchNow(false);
    });
}

// A failure after the wait for initialization is final. One from a service that was ready at once
// leaves Unknown, so a later Fetch tries again.
void RemoteTimeout::FetchNow(bool isLastAttempt)
{
    initialization.End();
    const auto end = [this](State newState) {
        state = newState;
        answer.Complete();
    };
    const bool isAsked = Core::Try<Firebase::IFirebaseRemoteConfigService>([&](auto& service) {
        service.FetchRemoteConfig(
            [this, end](const Firebase::RemoteValues& values) {
                milliseconds = ReadTimeout(values);
                end(State::Final);
            },
            [end, isLastAttempt] { end(isLastAttempt ? State::Final : State::Unknown); });
    });
    // A start may wait for the values before it makes its services; the next selection asks again.
    if (!isAsked && state == State::Fetching)
        end(State::Unknown);
}

Engine::Task<> RemoteTimeout::Fetched()
{
    if (state != State::Fetching)
        co_return;
    Log::Info("[PatternSelector] Waiting for firebase config to fetch.");
    // Running out of time leaves the state at Fetching, and a late answer is still stored.
    co_await Engine::FirstOf(answer.Awaited(), Engine::Delay(LongestWait));
}

} // namespace Halvern::Advertisements::Selectors
