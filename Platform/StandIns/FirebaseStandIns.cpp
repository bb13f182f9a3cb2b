#include "Engine/Base/MainThread.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "Platform/CrashReports/AndroidFirebaseCrashlyticsService.h"
#include "Platform/Push/AndroidFirebaseMessagingService.h"
#include "Platform/StandIns/WriteDown.h"

#include <string>

namespace Halvern {
namespace Firebase {
namespace {

namespace Bridge = Engine::Bridge;

class CrashReportsStandIn final : public Bridge::Object {
public:
    CrashReportsStandIn()
        : Object(AndroidFirebaseCrashlyticsService::FirebaseCrashlyticsJavaClass,
              WriteDown("Crash reports",
                  {"setCustomKey", "logMessage", "setUserId", "reportException", "setCrashlyticsCollectionEnabled"}))
    {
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
    static constexpr const char* ListenerObject = "FirebaseMessaging";

    static std::map<std::string, Method> Methods()
    {
        auto methods = WriteDown("Push messages", {"clearNotifications", "manualRegisterNotification"});
        methods["VANTOR_GAME_OBJECT"] = [](Bridge::Arguments) -> Bridge::Value { return ListenerObject; };
        methods["fetchToken"] = [](Bridge::Arguments) {
            Engine::MainThread::Post([] {
                if (auto* object = Engine::Scenes::FindObject(std::string("NativeProxyParent/") + ListenerObject))
                    object->Send("OnTokenFetchSucceeded", std::string("desktop"));
            });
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
