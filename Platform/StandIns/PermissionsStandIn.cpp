/*
 * Plays two Java classes through which the game asks for Android permissions. One reports the
 * declared permissions as granted, from a background job; the other checks a single permission
 * and, if need be, puts the question on a screen. Both take the listener as their second argument.
 * Answers are kept in one number per permission, which decides whether a later request is granted,
 * asked again or refused at once.
 */
#include "Core/Text/LocalizedText.h"
#include "Engine/Base/Background.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <iterator>
#include <memory>
#include <string>

namespace Halvern {
namespace Permissions {
namespace {

namespace Bridge = Engine::Bridge;

// What the package of the application would declare; a phone grants it without a question.
constexpr const char* declaredPermissions[] = {"android.permission.INTERNET", "android.permission.VIBRATE"};

// 1 when it is granted; below 0, how often it was denied.
std::string PreferenceOf(const std::string& permission)
{
    return "granted_" + permission;
}

// Declared permissions are granted before the preferences are looked at. For others a missing
// entry, 0 or a negative count of denials means not granted.
bool IsGranted(const std::string& permission)
{
    return std::ranges::find(declaredPermissions, permission) != std::end(declaredPermissions)
        || Engine::Preferences::GetInt(PreferenceOf(permission)) > 0;
}

// Asks for them all.
class PermissionRequesterStandIn final : public Bridge::Object {
public:
    PermissionRequesterStandIn()
        : Object("com.thornlake.nativepermissions.PermissionRequester",
              {{"<init>", [](Bridge::Arguments) -> Bridge::Value {
                    return std::make_shared<Object>(
                        "PermissionRequester", std::map<std::string, Method>{{"requestAllPermissions", RequestAll}});
                }}})
    {
    }

private:
    static Bridge::Value RequestAll(Bridge::Arguments arguments)
    {
        // The listener is taken out of the arguments before the job starts, so the job does not
        // depend on them once this call has returned.
        Engine::Background::Run([listener = Bridge::ToObject(Bridge::Argument(arguments, 1))] {
            for (const char* permission : declaredPermissions)
                listener->Call("OnPermissionGranted", permission);
        });
        return {};
    }
};

// The phone itself.
class PermissionStandIn final : public Bridge::Object {
public:
    PermissionStandIn()
        : Object("com.vantor.player.Permission",
              {{"hasUserAuthorizedPermission",
                   [](Bridge::Arguments arguments) -> Bridge::Value {
                       return IsGranted(Bridge::ToText(Bridge::Argument(arguments, 0)));
                   }},
                  {"requestUserPermission", Request}})
    {
    }

private:
    static Bridge::Value Request(Bridge::Arguments arguments)
    {
        const std::string permission = Bridge::ToText(Bridge::Argument(arguments, 0));
        const auto listener = Bridge::ToObject(Bridge::Argument(arguments, 1));
        // An answer that is already known goes to the listener before this method returns, without
        // a screen. Callers must be ready for a callback inside their own request.
        if (IsGranted(permission))
            return listener->Call("OnPermissionGranted", permission);
        constexpr int patience = 2; // Denials, after which the phone asks no more.
        // The stored number cannot be positive here, since IsGranted would have returned above, so
        // the negation gives a count from 0 up. A stored -2 gives 2 denials, which reaches the
        // limit.
        const int denials = -Engine::Preferences::GetInt(PreferenceOf(permission));
        if (denials >= patience)
            return listener->Call("OnPermissionDeniedForGood", permission);
        Engine::StandInScreen::Show(
            {.title = LocalizedText("permission.title"),
                .text = permission,
                .buttons = {LocalizedText("permission.allow"), LocalizedText("permission.deny")}},
            [permission, listener, denials](const Engine::StandInAnswer& answer) {
                // Allowing replaces the count with 1. Anything else adds a denial: with none so
                // far 0 becomes -1, then -1 becomes -2, and the third request is refused without a
                // screen. The number is stored before the listener is called, so a new request
                // from inside the callback already sees it.
                Engine::Preferences::SetInt(PreferenceOf(permission), answer.button == 0 ? 1 : -denials - 1);
                listener->Call(answer.button == 0 ? "OnPermissionGranted" : "OnPermissionDenied", permission);
            });
        return {};
    }
};

} // namespace
} // namespace Permissions

void DescribePermissionsStandIn(Engine::Types& types)
{
    using namespace Permissions;
    types.Add<PermissionRequesterStandIn>("com.thornlake.nativepermissions.PermissionRequester")
        .Base<Engine::Bridge::Object>();
    types.Add<PermissionStandIn>("com.vantor.player.Permission").Base<Engine::Bridge::Object>();
}

} // namespace Halvern
