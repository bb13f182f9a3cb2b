#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"

#include <string>
#include <vector>

namespace Halvern::Firebase {

// Stands in for what the server says, on devices where a tester has switched that on.
struct OverrideKeyValuePair {
    std::string key;
    std::string value;
    bool enabled = true;

    bool Enabled() const { return enabled && !key.empty(); }
    std::string ToString() const { return key + ": " + value + (Enabled() ? "" : " (Disabled)"); }
};

struct FirebaseRemoteConfigConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "core_firebaseRemoteConfig";

    bool delayFetchUntilConsent = false; // Of the user, to analytics.
    // By which the server knows the game; read by the build.
    std::string appId;
    std::string apiKey;
    std::string projectId;
    // Under which a patch of the configuration may arrive.
    std::string coreDiffKey = "CORE_CONFIG_DIFF";
    bool useOverrideValues = true; // Otherwise no tester can switch them on.
    std::vector<OverrideKeyValuePair> overrideValues;

    // On this installation. Remembered; off at first.
    bool UseOverrideValues() const;
    static void SetUseOverrideValues(bool value);
    void MergeOverrideValues(RemoteValues& values) const;
};

} // namespace Halvern::Firebase
