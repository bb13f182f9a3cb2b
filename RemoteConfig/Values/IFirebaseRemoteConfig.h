#pragma once

#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"

namespace Halvern::Firebase {

// What the remote-config service has of a platform; its members mean the same there.
class IFirebaseRemoteConfig {
public:
    virtual ~IFirebaseRemoteConfig() = default;

    virtual Engine::Event<>& FirebaseRemoteConfigInitializedSuccessful() = 0;
    virtual Engine::Event<const RemoteValues&>& RemoteConfigLoadingSucceeded() = 0;
    virtual Engine::Event<>& RemoteConfigLoadingFailed() = 0;
    virtual Engine::Event<const RemoteValues&, const std::vector<std::string>&>& RemoteConfigUpdated() = 0;

    virtual bool IsRemoteConfigInitialized() const = 0;
    virtual bool IsRemoteConfigLoaded() const = 0;
    virtual bool IsFetching() const = 0;
    virtual const RemoteValues& RemoteConfig() const = 0;

    virtual void FetchRemoteConfig() = 0;
    virtual void FetchRemoteConfig(
        IFirebaseRemoteConfigService::FetchSucceeded successCallback, std::function<void()> failCallback) = 0;
    virtual Engine::Task<std::optional<RemoteValues>> FetchRemoteConfigAsync() = 0;

    virtual void Initialize() = 0; // Does nothing once the platform's side is ready.
    virtual void Deinitialize() = 0;
};

// The platform's one, shared with whoever needs values before the services start.
class FirebaseRemoteConfigWrapper {
public:
    static IFirebaseRemoteConfig& FirebaseRemoteConfig();
};

} // namespace Halvern::Firebase
