#pragma once

#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Services/Interfaces/IRemoteConfigHandler.h"
#include "Engine/Base/Ref.h"

#include <string>
#include <vector>

namespace Halvern::WebConfigurator {

// Joins the patch of the configuration service with one that lies among the remote values, which has the last word.
// Without an answer, the last ones that came are used.
class WebConfiguratorAndFirebaseRemoteConfigHandler final : public IRemoteConfigHandler, public Engine::Tracked {
public:
    bool IsAwaitable() const override { return false; }
    // The callback comes when both have answered.
    void Initialize(std::function<void()> configDownloadedCallback) override;
    void Deinitialize(std::function<void()> callback) override;

private:
    void Start();
    void OnWebConfigFinished(bool success);
    void OnFirebaseConfigFinished();
    void StoreFirebaseDiff(const Firebase::RemoteValues& values) const;
    void CompleteWhenBothHaveFinished();

    std::string firebaseDiffKey;
    bool wasInitialized = false;
    bool webConfigDownloadedFinished = false;
    bool firebaseConfigDownloadedFinished = false;
    std::vector<std::function<void()>> initializationCallbacks;
    Engine::Subscriptions subscriptions;
};

} // namespace Halvern::WebConfigurator
