#pragma once

#include "RemoteConfig/Values/FirebaseAsyncFetchOperation.h"
#include "RemoteConfig/Values/FirebaseRemoteConfigConfigNode.h"
#include "RemoteConfig/Values/IFirebaseRemoteConfig.h"

namespace Halvern::Firebase {

// The values, and one fetch at a time for everyone who asks. How the platform fetches is up to the class below.
class NativeFirebaseRemoteConfig : public IFirebaseRemoteConfig, public Engine::TaskOwner {
public:
    Engine::Event<>& FirebaseRemoteConfigInitializedSuccessful() final { return initializedSuccessful; }
    Engine::Event<const RemoteValues&>& RemoteConfigLoadingSucceeded() final { return loadingSucceeded; }
    Engine::Event<>& RemoteConfigLoadingFailed() final { return loadingFailed; }
    Engine::Event<const RemoteValues&, const std::vector<std::string>&>& RemoteConfigUpdated() final { return updated; }

    bool IsRemoteConfigInitialized() const final { return isInitialized; }
    bool IsRemoteConfigLoaded() const final { return !values.empty(); }
    bool IsFetching() const final { return operation && !operation->IsCompleted(); }
    const RemoteValues& RemoteConfig() const final { return values; }

    void FetchRemoteConfig() final;
    void FetchRemoteConfig(IRemoteValues::FetchSucceeded successCallback, std::function<void()> failCallback) final;
    Engine::Task<std::optional<RemoteValues>> FetchRemoteConfigAsync() final;

    void Initialize() final;
    void Deinitialize() final;

protected:
    // For the class below: what the platform's side tells, on the main thread.
    void OnInitializeSucceeded();
    void OnFetchSucceeded(bool isUsable);
    void OnFetchFailed(const std::string& error);
    void OnFirebaseRemoteConfigUpdate(const std::vector<std::string>& changedKeys);

    RemoteValues values;

private:
    virtual void OnInitialize() = 0; // To be answered by OnInitializeSucceeded.
    virtual void OnDeinitialize() = 0;
    virtual void NativeFetchCall() = 0; // To be answered by one of the two.

    FirebaseAsyncFetchOperation& PrepareOperation();
    Engine::Task<> FetchAndTell();
    Engine::Task<> WaitForConsent();

    bool isInitialized = false;
    std::shared_ptr<FirebaseAsyncFetchOperation> operation; // The current or last one.
    std::optional<Engine::TaskSource<>> awaitedConsent;
    Engine::Subscription consentChanged;
    Engine::Subscription quitting;
    Engine::Event<> initializedSuccessful;
    Engine::Event<const RemoteValues&> loadingSucceeded;
    Engine::Event<> loadingFailed;
    Engine::Event<const RemoteValues&, const std::vector<std::string>&> updated;
};

} // namespace Halvern::Firebase
