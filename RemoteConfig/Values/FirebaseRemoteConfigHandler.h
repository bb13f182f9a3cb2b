#pragma once

#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Services/Interfaces/IRemoteConfigHandler.h"
#include "Engine/Base/Ref.h"
#include "RemoteConfig/Analytics/IFirebase.h"
#include "RemoteConfig/Values/IFirebaseRemoteConfig.h"

namespace Halvern::Firebase {

// Takes a patch of the configuration from the remote values, once for each start. Services that wait for it start
// without one when it takes too long.
class FirebaseRemoteConfigHandler final : public IRemoteConfigHandler,
                                          public Engine::Tracked,
                                          public Engine::TaskOwner {
public:
    // Not when the fetch itself waits for the user's consent.
    bool IsAwaitable() const override;
    // Throws std::runtime_error when the services are to wait for a patch that has no key.
    void Initialize(std::function<void()> configDownloadedCallback) override;
    void Deinitialize(std::function<void()> callback) override;

private:
    void Fetch();
    void Apply(const RemoteValues& values) const;
    Engine::Task<> EndWaitInTime();
    void Complete();

    std::string coreDiffKey;
    std::function<void()> coreConfigPatchingCompletedCallback;
    IFirebase& firebase = FirebaseWrapper::Firebase();
    IFirebaseRemoteConfig& firebaseRemoteConfig = FirebaseRemoteConfigWrapper::FirebaseRemoteConfig();
    Engine::Subscription fetchTrigger;
};

} // namespace Halvern::Firebase
