#pragma once

#include "Engine/Base/Ref.h"
#include "Engine/Bridge/Bridge.h"
#include "RemoteConfig/Values/NativeFirebaseRemoteConfig.h"

#include <cstdint>
#include <utility>
#include <vector>

namespace Halvern::Firebase {

// What the phone's plug-in tells: after a fetch all values, after a change those that are concerned.
struct AndroidFetchData {
    bool Fetched = false; // From the server, just now.
    std::vector<std::pair<std::string, std::string>> ChangedEntries;
    std::vector<std::string> RemovedKeys;

    // Any thread. Throws Engine::Bridge::Error.
    static AndroidFetchData Parse(const Engine::Bridge::Object& fetchData);
};

class AndroidFirebaseRemoteConfig final : public NativeFirebaseRemoteConfig, public Engine::Tracked {
public:
    static constexpr const char* FirebaseRemoteConfigJavaClass =
        "com.halvern.firebase.remoteconfig.FirebaseRemoteConfigWrapper";
    static constexpr const char* AndroidNativeProxy = "com.halvern.firebase.remoteconfig.vantorproxy.JavaNativeProxy";
    // Seconds. Within them, the plug-in answers with what it fetched last.
    static constexpr std::int64_t MinimumFetchInterval = 3600;

private:
    void OnInitialize() override;
    void OnDeinitialize() override { remoteConfigJava.reset(); }
    void NativeFetchCall() override;

    // The plug-in calls it from threads of its own.
    std::shared_ptr<Engine::Bridge::Object> MakeNativeProxy();
    bool ParseDataFromResult(const AndroidFetchData& data);
    void OnValuesUpdated(const AndroidFetchData& data);

    std::shared_ptr<Engine::Bridge::Object> remoteConfigJava;
};

} // namespace Halvern::Firebase
