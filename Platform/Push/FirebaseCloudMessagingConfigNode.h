#pragma once

#include "Core/Configuration/ConfigNode.h"

namespace Halvern {
class ITlsdkConfigurationImporter;
}

namespace Halvern::Firebase {

// Read by the plug-in and by the build.
struct FirebaseCloudMessagingConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "firebase";

    bool pushManual = false;                   // Notifications are registered only on request.
    bool developmentForApsEnvironment = false; // The push server of an iPhone that is made for trying out.
    bool requestPermissionOnStart = true;

    bool ImportConfigurationFromTlsdk(const ITlsdkConfigurationImporter& importer);
};

} // namespace Halvern::Firebase
