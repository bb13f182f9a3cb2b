#pragma once

#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"

namespace Halvern::Firebase {

// What speaks to the platform's side.
class IFirebaseRemoteConfig : public IRemoteValues {
public:
    virtual void Initialize() = 0; // Does nothing once the platform's side is ready.
    virtual void Deinitialize() = 0;
};

// The platform's one, shared with whoever needs values before the services start.
class FirebaseRemoteConfigWrapper {
public:
    static IFirebaseRemoteConfig& FirebaseRemoteConfig();
};

} // namespace Halvern::Firebase
