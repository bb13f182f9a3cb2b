#include "RemoteConfig/Values/FirebaseRemoteConfigHandler.h"

#include "Core/Configuration/ConfigTools.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/ServicesFacadeConfigNode.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Values/FirebaseRemoteConfigConfigNode.h"

#include <stdexcept>
#include <utility>

namespace Halvern {
namespace Firebase {

bool FirebaseRemoteConfigHandler::IsAwaitable() const
{
    return !Core::Config().GetConfigNode<FirebaseRemoteConfigConfigNode>()->delayFetchUntilConsent;
}

void FirebaseRemoteConfigHandler::Initialize(std::function<void()> configDownloadedCallback)
{
    constexpr const char* noKey =
        "Core remote config key is empty in Firebase Remote Config Config Node. Cannot download remote diff.";
    coreConfigPatchingCompletedCallback = std::move(configDownloadedCallback);
    coreDiffKey = Core::Config().GetConfigNode<FirebaseRemoteConfigConfigNode>()->coreDiffKey;
    const bool isAwaited = Core::Config().GetConfigNode<ServicesFacadeConfigNode>()->waitForRemoteConfig;
    if (coreDiffKey.empty()) {
        if (isAwaited)
            throw std::runtime_error(noKey);
        Log::Warning(noKey);
        return Complete();
    }
    if (isAwaited) {
        Log::Info("Waiting for config.");
        EndWaitInTime();
        firebase.Initialize();
    }
    // Whatever an earlier start has left ready tells nobody of it again.
    if (isAwaited ? firebaseRemoteConfig.IsRemoteConfigInitialized() : Core::IsInitialized())
        return Fetch();
    auto& ready =
        isAwaited ? firebaseRemoteConfig.FirebaseRemoteConfigInitializedSuccessful() : Core::InitializationSucceeded();
    fetchTrigger = ready.Subscribe([this] { Fetch(); });
    if (isAwaited)
        firebaseRemoteConfig.Initialize();
}

void FirebaseRemoteConfigHandler::Deinitialize(std::function<void()> callback)
{
    fetchTrigger.End();
    if (callback)
        callback();
}

void FirebaseRemoteConfigHandler::Fetch()
{
    fetchTrigger.End();
    Log::Info("Fetching remote config.");
    firebaseRemoteConfig.FetchRemoteConfig(
        [self = Engine::Ref(this)](const RemoteValues& values) {
            if (!self)
                return;
            self->Apply(values);
            self->Complete();
        },
        [self = Engine::Ref(this)] {
            if (!self)
                return;
            if (self->firebaseRemoteConfig.IsRemoteConfigInitialized()) // Otherwise it has stopped meanwhile.
                Log::Error("Downloading Firebase Remote Config failed.");
            self->Complete();
        });
}

void FirebaseRemoteConfigHandler::Apply(const RemoteValues& values) const
{
    const auto diff = values.find(coreDiffKey);
    if (diff == values.end())
        return Log::WarningFormat(
            "Cannot apply remote diff from Firebase Remote Config. No Core Config diff with key: {0}", coreDiffKey);
    if (!diff->second.empty())
        ConfigTools::ApplyPatch(diff->second, true);
    Log::Info("Core Config patched with remote diff from Firebase Remote Config.");
}

Engine::Task<> FirebaseRemoteConfigHandler::EndWaitInTime()
{
    constexpr double longestWait = 10; // Seconds.
    co_await Engine::Delay(longestWait);
    if (!coreConfigPatchingCompletedCallback)
        co_return;
    Log::Warning("The remote configuration has not come in time. The services start without it.");
    Complete();
}

void FirebaseRemoteConfigHandler::Complete()
{
    if (const auto callback = std::exchange(coreConfigPatchingCompletedCallback, {}))
        callback();
}

} // namespace Firebase

void DescribeFirebaseRemoteConfigHandler(Engine::Types& types)
{
    types.Add<Firebase::FirebaseRemoteConfigHandler>("Halvern.Firebase.FirebaseRemoteConfigHandler")
        .Base<IRemoteConfigHandler>();
}

} // namespace Halvern
