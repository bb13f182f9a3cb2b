#include "RemoteConfig/Values/NativeFirebaseRemoteConfig.h"

#include "Core/Configuration/Config.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Engine/Objects/World.h"
#include "RemoteConfig/Analytics/IFirebase.h"

namespace Halvern::Firebase {
namespace {

constexpr const char* PreLog = "[FirebaseRemoteConfig]";

// Seconds for a plug-in that never answers; it has shorter limits for its server.
constexpr double LongestFetch = 90;

void LogStep(const char* step)
{
    Log::InfoFormat("{0} {1}.", PreLog, step);
}

std::shared_ptr<FirebaseRemoteConfigConfigNode> ConfigNode()
{
    return Core::Config().GetConfigNode<FirebaseRemoteConfigConfigNode>();
}

} // namespace

void NativeFirebaseRemoteConfig::Initialize()
{
    if (isInitialized)
        return;
    quitting = Engine::World::Current().Quitting.Subscribe([this] {
        if (const auto current = operation)
            current->Cancel();
    });
    OnInitialize();
}

void NativeFirebaseRemoteConfig::Deinitialize()
{
    quitting.End();
    isInitialized = false;
    OnDeinitialize();
    if (const auto current = operation; current && current->IsRunning())
        current->SignalFail(); // The game goes on, and with it those who wait.
}

FirebaseAsyncFetchOperation& NativeFirebaseRemoteConfig::PrepareOperation()
{
    if (!IsFetching())
        operation = std::make_shared<FirebaseAsyncFetchOperation>([this] { NativeFetchCall(); });
    return *operation;
}

Engine::Task<std::optional<RemoteValues>> NativeFirebaseRemoteConfig::FetchRemoteConfigAsync()
{
    if (!PrepareOperation().IsRunning()) {
        Log::InfoFormat("{0} Called {1}.", PreLog, "FetchRemoteConfigAsync");
        try {
            co_await WaitForConsent();
        } catch (...) { // Consent that cannot be asked for is none.
            OnFetchFailed(Exceptions::Current());
            co_return std::nullopt; // Another fetch may wait for it by now.
        }
    }
    const auto current = operation; // The answer may come at once, and lead to another fetch.
    const auto result = current->Task();
    current->Start();
    co_await Engine::FirstOf(result, Engine::Delay(LongestFetch));
    if (!result.IsDone())
        OnFetchFailed("The remote values have not come in time.");
    co_return co_await result;
}

Engine::Task<> NativeFirebaseRemoteConfig::WaitForConsent()
{
    if (!ConfigNode()->delayFetchUntilConsent)
        co_return;
    if (!awaitedConsent) {
        Privacy::IConsentConsumer& consumer = FirebaseWrapper::Firebase();
        if (consumer.HasConsent())
            co_return;
        consentChanged = consumer.HasConsentChanged().Subscribe([this](bool hasConsent) {
            if (!hasConsent)
                return;
            consentChanged.End();
            std::exchange(awaitedConsent, std::nullopt)->Complete();
        });
        awaitedConsent.emplace();
        Log::WarningFormat("{0} Waiting for consent. Fetch will be started when consent is granted.", PreLog);
    }
    co_await awaitedConsent->Awaited();
}

void NativeFirebaseRemoteConfig::FetchRemoteConfig(
    IRemoteValues::FetchSucceeded successCallback, std::function<void()> failCallback)
{
    LogStep("FetchRemoteConfig");
    auto& current = PrepareOperation();
    current.AddCallbacks(std::move(successCallback), std::move(failCallback));
    if (!current.IsRunning())
        FetchRemoteConfigAsync();
}

void NativeFirebaseRemoteConfig::FetchRemoteConfig()
{
    LogStep("FetchRemoteConfig");
    FetchAndTell();
}

Engine::Task<> NativeFirebaseRemoteConfig::FetchAndTell()
{
    const bool hasSucceeded = (co_await FetchRemoteConfigAsync()).has_value();
    LogStep(hasSucceeded ? "OnFirebaseRemoteConfigFetchSuccessful" : "OnFirebaseRemoteConfigFetchFailed");
    if (hasSucceeded)
        loadingSucceeded.Raise(values);
    else
        loadingFailed.Raise();
}

void NativeFirebaseRemoteConfig::OnInitializeSucceeded()
{
    LogStep("OnInitializeSucceeded");
    isInitialized = true;
    initializedSuccessful.Raise();
}

void NativeFirebaseRemoteConfig::OnFetchSucceeded(bool isUsable)
{
    LogStep("OnFetchSucceeded");
    if (isUsable)
        ConfigNode()->MergeOverrideValues(values);
    if (const auto current = operation)
        isUsable ? current->SignalSuccess(values) : current->SignalFail();
}

void NativeFirebaseRemoteConfig::OnFetchFailed(const std::string& error)
{
    Log::ErrorFormat("{0} {1}.", PreLog, "OnFetchFailed");
    if (!error.empty())
        Log::Error(error);
    if (const auto current = operation)
        current->SignalFail();
}

void NativeFirebaseRemoteConfig::OnFirebaseRemoteConfigUpdate(const std::vector<std::string>& changedKeys)
{
    LogStep("OnFirebaseRemoteConfigUpdate");
    updated.Raise(values, changedKeys);
}

} // namespace Halvern::Firebase
