/*
 * Asks the phone for permissions and reports the answers as events. Requests go out to Java
 * through the bridge with the listener attached; the answers come back through that listener on
 * the main thread, where the functions made by Tell raise PermissionRequestCompleted. The request
 * at the start and the single ones share the listener, so a subscriber must go by the name in the
 * event to find its own answer.
 */
#include "Core/Host/ThreadUtility.h"
#include "Core/Services/Core.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/INativePermissionsService.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Types/Types.h"
#include "Platform/Listener.h"

#include <functional>
#include <memory>
#include <string>

namespace Halvern {
namespace Permissions {
namespace {

namespace Bridge = Engine::Bridge;

// A plug-in asks for all permissions of the package at the start, the phone itself for single ones later. Both answer
// on threads of their own.
class AndroidNativePermissionsService final : public CoreService<INativePermissionsService> {
public:
    static constexpr const char* RequestAllPermissionsJavaMethodName = "requestAllPermissions";

    Engine::Event<const NativePermission&>& PermissionRequestCompleted() override { return permissionRequestCompleted; }
    bool IsPermissionGranted(const std::string& permissionName) const override
    {
        // Stays false when the call fails, so a failure reads as not granted.
        bool isGranted = false;
        Bridge::Try([&] { isGranted = Bridge::ToBool(Phone()->Call("hasUserAuthorizedPermission", permissionName)); });
        return isGranted;
    }
    void RequestRuntimePermission(const std::string& permission) override
    {
        // This may run after the method has returned, hence the copy of the name and the fresh
        // look for the service. Without a service the request is dropped.
        Utility::ThreadUtility::ExecuteOnMainThread([permission] {
            auto* present = Core::GetService<AndroidNativePermissionsService>();
            // When the call itself fails, no answer is to be expected from the phone, so Denied is
            // raised here for whoever waits.
            if (present && !Bridge::Try([&] { Phone()->Call("requestUserPermission", permission, present->listener); }))
                present->permissionRequestCompleted.Raise({permission, PermissionStatus::Denied});
        });
    }

private:
    static std::shared_ptr<Bridge::Object> Phone() { return Bridge::Class("com.vantor.player.Permission"); }

    // The phone's question may outlive the service that has asked it.
    static std::function<void(Bridge::Arguments)> Tell(PermissionStatus status)
    {
        // Holds the status alone and looks the service up when the answer comes. The first
        // argument is the name of the permission.
        return [status](Bridge::Arguments arguments) {
            if (auto* present = Core::GetService<AndroidNativePermissionsService>())
                present->permissionRequestCompleted.Raise({Bridge::ToText(Bridge::Argument(arguments, 0)), status});
        };
    }

    void Initialize() override
    {
        Bridge::Try([this] {
            const auto activity =
                Bridge::ToObject(Bridge::Class("com.vantor.player.VantorPlayer")->Call("currentActivity"));
            // The first call runs the Java constructor; the requester it returns then gets the
            // package name and the listener.
            Bridge::ToObject(Bridge::Class("com.thornlake.nativepermissions.PermissionRequester")->Call("<init>"))
                ->Call(RequestAllPermissionsJavaMethodName, Bridge::ToText(activity->Call("getPackageName")), listener);
        });
    }
    void Deinitialize() override { }

    // Made along with the service, so it exists before Initialize hands it to the plug-in.
    const std::shared_ptr<Bridge::Object> listener = MakeListener("com.thornlake.nativepermissions.PermissionProxy",
        {{"OnPermissionGranted", Tell(PermissionStatus::Granted)},
            {"OnPermissionDenied", Tell(PermissionStatus::Denied)},
            // Also of every later request: the phone asks the user no more.
            {"OnPermissionDeniedForGood", Tell(PermissionStatus::Denied)}});
    Engine::Event<const NativePermission&> permissionRequestCompleted;
};

} // namespace
} // namespace Permissions

void DescribeAndroidNativePermissionsService(Engine::Types& types)
{
    using namespace Permissions;
    types.Add<AndroidNativePermissionsService>("Halvern.Permissions.AndroidNativePermissionsService")
        .Base<INativePermissionsService>();
}

} // namespace Halvern
