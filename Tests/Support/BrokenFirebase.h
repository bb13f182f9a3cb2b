/*
 * Turns an analytics or remote values interface, or a class derived from one, into an object whose
 * calls fail while its events can still be subscribed to. Each template keeps one prepared
 * exception and throws a copy of it, so a test can recognise the message wherever it is caught or
 * logged. Neither template is final, so a class can derive from it to supply whatever else T
 * demands.
 */
#pragma once

#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"

#include <concepts>
#include <stdexcept>

// Analytics, of a service or of the platform's side, that throw at whatever the game tells or asks.
template<std::derived_from<Halvern::Firebase::IAnalytics> T>
class BrokenAnalytics : public T {
public:
    bool HasConsent() const override { throw broken; }
    // Does not throw, unlike its neighbours: listeners can attach, and the failure comes when they
    // tell or ask something.
    Engine::Event<bool>& HasConsentChanged() override { return hasConsentChanged; }
    void LogEvent(const std::string&, const Halvern::EventParameters&) override { throw broken; }
    void LogEventOnce(const std::string&) override { throw broken; }
    void SetConsent(bool) override { throw broken; }
    void SetUserId(const std::string&) override { throw broken; }
    void SetUserPropertyString(const std::string&, const std::optional<std::string>&) override { throw broken; }
    std::string AppInstanceId() const override { throw broken; }
    void SetAppInstanceId(const std::string&) override { throw broken; }

private:
    const std::runtime_error broken{"The analytics are broken."};
    Engine::Event<bool> hasConsentChanged;
};

// Remote values that are ready, and throw at each fetch.
template<std::derived_from<Halvern::Firebase::IRemoteValues> T>
class BrokenRemoteValues : public T {
public:
    using RemoteValues = Halvern::Firebase::RemoteValues;

    // Shares one event with RemoteConfigLoadingFailed. Nothing here raises it; whoever did would
    // reach the listeners of both.
    Engine::Event<>& FirebaseRemoteConfigInitializedSuccessful() override { return event; }
    Engine::Event<const RemoteValues&>& RemoteConfigLoadingSucceeded() override { return loaded; }
    Engine::Event<>& RemoteConfigLoadingFailed() override { return event; }
    Engine::Event<const RemoteValues&, const std::vector<std::string>&>& RemoteConfigUpdated() override
    {
        return updated;
    }
    // Initialized but neither loaded nor fetching: a caller that checks these states first has no
    // reason to hold back its fetch, and so runs into the exception.
    bool IsRemoteConfigInitialized() const override { return true; }
    bool IsRemoteConfigLoaded() const override { return false; }
    bool IsFetching() const override { return false; }
    const RemoteValues& RemoteConfig() const override { return values; }
    void FetchRemoteConfig() override { throw broken; }
    void FetchRemoteConfig(Halvern::Firebase::IRemoteValues::FetchSucceeded, std::function<void()>) override
    {
        throw broken;
    }
    // Not a coroutine, as it has no co_await or co_return. The exception therefore leaves the call
    // itself, before there is a task to await.
    Engine::Task<std::optional<RemoteValues>> FetchRemoteConfigAsync() override { throw broken; }

private:
    const std::runtime_error broken{"The remote values are broken."};
    RemoteValues values;
    Engine::Event<> event;
    Engine::Event<const RemoteValues&> loaded;
    Engine::Event<const RemoteValues&, const std::vector<std::string>&> updated;
};
