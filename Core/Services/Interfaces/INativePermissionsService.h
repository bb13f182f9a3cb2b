#pragma once

#include "Core/Services/ICoreService.h"

#include <string>

namespace Halvern::Permissions {

enum class PermissionStatus { Granted = 0, Denied = 1 };

struct NativePermission {
    std::string Name; // As the platform calls it: "android.permission.CAMERA".
    PermissionStatus Status = PermissionStatus::Denied;
};

// What the user lets the application do on the device.
class INativePermissionsService : public ICoreService {
public:
    virtual Engine::Event<const NativePermission&>& PermissionRequestCompleted() = 0;
    virtual bool IsPermissionGranted(const std::string& permissionName) const = 0;
    // Any thread; the answer comes as the event.
    virtual void RequestRuntimePermission(const std::string& permission) = 0;
};

} // namespace Halvern::Permissions
