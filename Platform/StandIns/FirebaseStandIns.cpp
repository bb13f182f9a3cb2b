/*
 * Plays the Java classes of two Firebase plug-ins, crash reports and push messages. Both start
 * from the logging methods that WriteDown makes and then replace or add those that must do more
 * than log. The method tables are built by static functions, because they are needed to construct
 * the base class.
 */
#include "Engine/Types/Types.h"
#include "Platform/CrashReports/AndroidFirebaseCrashlyticsService.h"
#include "Platform/Push/AndroidFirebaseMessagingService.h"
#include "Platform/StandIns/WriteDown.h"

#include <map>
#include <memory>
#include <string>

namespace Halvern {
namespace Firebase {
namespace {

namespace Bridge = Engine::Bridge;

// Reports nothing once the user has refused.
class CrashReportsStandIn final : public Bridge::Object {
public:
    CrashReportsStandIn()
        : Object(AndroidFirebaseCrashlyticsService::FirebaseCrashlyticsJavaClass, Methods())
    {
    }

private:
    static std::map<std::string, Method> Methods()
    {
        auto methods = WriteDown("Crash reports",
            {"setCustomKey", "logMessage", "setUserId", "reportException", "setCrashlyticsCollectionEnabled"});
        // Shared by the two methods below, which are stored as separate function objects. It
        // starts as false, so exceptions are written until collection is switched off.
        const auto isRefused = std::make_shared<bool>(false);
        // The capture copies the logging method before the assignment replaces it in the map, so
        // write does not call itself.
        methods["reportException"] = [isRefused, write = methods["reportException"]](Bridge::Arguments arguments) {
            return *isRefused ? Bridge::Value() : write(arguments);
        };
        // The switch is written to the log in either direction. After a call with false,
        // reportException returns an empty value without writing; a later call with true lets it
        // write again.
        methods["setCrashlyticsCollectionEnabled"] = [isRefused, write = methods["setCrashlyticsCollectionEnabled"]](
                                                         Bridge::Arguments arguments) {
            *isRefused = !Bridge::ToBool(Bridge::Argument(arguments, 0));
            return write(arguments);
        };
        return methods;
    }
};

// Has a token, but no message ever comes.
class PushMessagesStandIn final : public Bridge::Object {
public:
    PushMessagesStandIn()
        : Object(AndroidFirebaseMessagingService::JavaClassName, Methods())
    {
    }

private:
    // Used both as the name given to the caller and in the address of the token message, so the
    // two cannot drift apart.
    static constexpr const char* ListenerObject = "FirebaseMessaging";

    static std::map<std::string, Method> Methods()
    {
        auto methods = WriteDown("Push messages", {"clearNotifications", "manualRegisterNotification"});
        methods["VANTOR_GAME_OBJECT"] = [](Bridge::Arguments) -> Bridge::Value { return ListenerObject; };
        // The token is not the return value: it goes as the text "desktop" in an
        // OnTokenFetchSucceeded message to NativeProxyParent/FirebaseMessaging.
        methods["fetchToken"] = [](Bridge::Arguments) {
            Bridge::SendMessage(AndroidFirebaseMessagingService::JavaClassName,
                std::string("NativeProxyParent/") + ListenerObject, "OnTokenFetchSucceeded", "desktop");
            return Bridge::Value();
        };
        return methods;
    }
};

} // namespace
} // namespace Firebase

void DescribeFirebaseStandIns(Engine::Types& types)
{
    using namespace Firebase;
    types.Add<CrashReportsStandIn>(AndroidFirebaseCrashlyticsService::FirebaseCrashlyticsJavaClass)
        .Base<Engine::Bridge::Object>();
    types.Add<PushMessagesStandIn>(AndroidFirebaseMessagingService::JavaClassName).Base<Engine::Bridge::Object>();
}

} // namespace Halvern
