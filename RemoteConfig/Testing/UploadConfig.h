#pragma once

#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Engine/Base/Ref.h"

namespace Halvern::WebConfigurator::Testing {

// Lets remote values ask an installation for its configuration patch, once, and give it the hidden menu.
class UploadConfig : public Engine::Tracked {
public:
    void Initialize();

private:
    void Start();
    static void Follow(const Firebase::RemoteValues& values);

    Engine::Subscription coreInitialized;
};

} // namespace Halvern::WebConfigurator::Testing
