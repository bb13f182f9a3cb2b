#pragma once

#include "Core/Services/ICoreService.h"
#include "Engine/Base/Task.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::Firebase {

// Texts by their keys; who reads one decides what it means.
using RemoteValues = std::map<std::string, std::string, std::less<>>;

// What the service below has of the platform's side.
class IRemoteValues {
public:
    using FetchSucceeded = std::function<void(const RemoteValues&)>;

    virtual ~IRemoteValues() = default;

    // The platform's side is ready to fetch.
    virtual Engine::Event<>& FirebaseRemoteConfigInitializedSuccessful() = 0;
    // These two only after a fetch without callbacks.
    virtual Engine::Event<const RemoteValues&>& RemoteConfigLoadingSucceeded() = 0;
    virtual Engine::Event<>& RemoteConfigLoadingFailed() = 0;
    // Values have changed without a fetch: all of them, and the keys of those that are new, different or gone.
    virtual Engine::Event<const RemoteValues&, const std::vector<std::string>&>& RemoteConfigUpdated() = 0;

    virtual bool IsRemoteConfigInitialized() const = 0;
    virtual bool IsRemoteConfigLoaded() const = 0; // There is at least one value.
    virtual bool IsFetching() const = 0;
    virtual const RemoteValues& RemoteConfig() const = 0; // As they are now.

    // A fetch joins one that is under way. Exactly one callback comes, and none when the program ends meanwhile.
    virtual void FetchRemoteConfig() = 0;
    virtual void FetchRemoteConfig(FetchSucceeded successCallback, std::function<void()> failCallback) = 0;
    // None after a failure.
    virtual Engine::Task<std::optional<RemoteValues>> FetchRemoteConfigAsync() = 0;
};

// Values that the game's makers change without a new build. They are fetched on request and may change at any time
// afterwards. Main thread only, events and callbacks too.
//
//     remoteConfig->FetchRemoteConfig([](const RemoteValues& values) { ... }, [] { ... });
class IFirebaseRemoteConfigService : public ICoreService, public IRemoteValues {
public:
    // Under which a patch of the game's configuration may arrive among the values.
    virtual std::string GetCoreDiffKey() const = 0;
};

} // namespace Halvern::Firebase
