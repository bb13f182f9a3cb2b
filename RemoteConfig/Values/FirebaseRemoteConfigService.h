#pragma once

#include "Core/Services/CoreService.h"
#include "RemoteConfig/Values/IFirebaseRemoteConfig.h"

namespace Halvern::Firebase {

class FirebaseRemoteConfigService final : public CoreService<IFirebaseRemoteConfigService> {
public:
    Engine::Event<>& FirebaseRemoteConfigInitializedSuccessful() override
    {
        return firebase.FirebaseRemoteConfigInitializedSuccessful();
    }
    Engine::Event<const RemoteValues&>& RemoteConfigLoadingSucceeded() override
    {
        return firebase.RemoteConfigLoadingSucceeded();
    }
    Engine::Event<>& RemoteConfigLoadingFailed() override { return firebase.RemoteConfigLoadingFailed(); }
    Engine::Event<const RemoteValues&, const std::vector<std::string>&>& RemoteConfigUpdated() override
    {
        return firebase.RemoteConfigUpdated();
    }

    bool IsRemoteConfigInitialized() const override { return firebase.IsRemoteConfigInitialized(); }
    bool IsRemoteConfigLoaded() const override { return firebase.IsRemoteConfigLoaded(); }
    bool IsFetching() const override { return firebase.IsFetching(); }
    const RemoteValues& RemoteConfig() const override { return firebase.RemoteConfig(); }

    void FetchRemoteConfig() override { firebase.FetchRemoteConfig(); }
    void FetchRemoteConfig(FetchSucceeded successCallback, std::function<void()> failCallback) override
    {
        firebase.FetchRemoteConfig(std::move(successCallback), std::move(failCallback));
    }
    Engine::Task<std::optional<RemoteValues>> FetchRemoteConfigAsync() override
    {
        return firebase.FetchRemoteConfigAsync();
    }

    std::string GetCoreDiffKey() const override;

private:
    void Initialize() override { firebase.Initialize(); }
    void Deinitialize() override { firebase.Deinitialize(); }

    IFirebaseRemoteConfig& firebase = FirebaseRemoteConfigWrapper::FirebaseRemoteConfig();
};

} // namespace Halvern::Firebase
