/*
 * Answers the Java calls that the analytics code makes over the bridge, and writes them to the log
 * instead of sending them. One class object makes bundles that collect values as text, the other
 * takes events, consent and properties. A bundle given to an event is asked for its toString,
 * which is how its values reach the log line.
 */
#include "Core/Logging/Log.h"
#include "Engine/Base/Background.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Analytics/AndroidFirebase.h"

namespace Halvern {
namespace Firebase {
namespace {

namespace Bridge = Engine::Bridge;

// Numbers and strings become text; whatever else the variant holds, an object or nothing at all,
// is written as "null".
std::string TextOf(const Bridge::Value& value)
{
    return std::visit(
        []<class T>(const T& content) -> std::string {
            if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>)
                return Format("{0}", content);
            else
                return "null";
        },
        value);
}

// The phone's table of typed values, as far as somebody here fills and shows one.
class BundleStandIn final : public Bridge::Object {
public:
    // Only the constructor lives on the class object; each <init> call makes a new instance with a
    // text of its own.
    BundleStandIn()
        : Object("android.os.Bundle", {{"<init>", [](Bridge::Arguments) { return MakeInstance(); }}})
    {
    }

private:
    static Bridge::Value MakeInstance()
    {
        const auto text = std::make_shared<std::string>();
        // The key comes first, then the value: putInt with "level" and 3, then putString with
        // "mode" and "hard", gives "level=3, mode=hard". A key put twice appears twice.
        const auto put = [text](Bridge::Arguments arguments) {
            *text += text->empty() ? "" : ", ";
            *text += Bridge::ToText(Bridge::Argument(arguments, 0)) + "=" + TextOf(Bridge::Argument(arguments, 1));
            return Bridge::Value();
        };
        std::map<std::string, Method> methods{{"toString", [text](Bridge::Arguments) { return *text; }}};
        for (const char* kind : {"Boolean", "Int", "Long", "Float", "Double", "String"})
            methods[std::string("put") + kind] = put;
        return std::make_shared<Object>("android.os.Bundle", std::move(methods));
    }
};

// Writes down what would be sent: no events once the user has refused.
class FirebaseAnalyticsStandIn final : public Bridge::Object {
public:
    FirebaseAnalyticsStandIn()
        : Object(AndroidFirebase::FirebaseAnalyticsJavaClass, Methods())
    {
    }

private:
    static std::map<std::string, Method> Methods()
    {
        // Shared by logEvent and setConsent. It starts as false, so events are written until a
        // refusal comes, and a later consent lets them through again.
        const auto isRefused = std::make_shared<bool>(false);
        return {{"getInstance", [](Bridge::Arguments) { return MakeInstance(); }},
            {"logEvent",
                [isRefused, write = Writer("event")](
                    Bridge::Arguments arguments) { return *isRefused ? Bridge::Value() : write(arguments); }},
            {"setConsent",
                [isRefused, write = Writer("consent")](Bridge::Arguments arguments) {
                    *isRefused = !Bridge::ToBool(Bridge::Argument(arguments, 0));
                    return write(arguments);
                }},
            {"setUserId", &HearUserId}, {"setUserProperty", Writer("property")},
            {"setSessionTimeoutDuration", Writer("session timeout")}};
    }

    static Method Writer(const char* what)
    {
        // The pointer is kept, not the text, so what must outlive the method; the callers here
        // pass literals.
        return [what](Bridge::Arguments arguments) {
            std::string text;
            for (const Bridge::Value& argument : arguments) {
                const auto* bundle = std::get_if<std::shared_ptr<Object>>(&argument);
                // logEvent with "start" and a bundle holding level=3 gives "Analytics event: start
                // {level=3}".
                text += " " + (bundle ? "{" + Bridge::ToText((*bundle)->Call("toString")) + "}" : TextOf(argument));
            }
            Log::InfoFormat("Analytics {0}:{1}", what, text);
            return Bridge::Value();
        };
    }

    // Who plays is nobody's business who reads a log.
    static Bridge::Value HearUserId(Bridge::Arguments)
    {
        Log::Info("Analytics user: (known)");
        return {};
    }

    static Bridge::Value MakeInstance()
    {
        // Both methods share the outer pointer, so getAppInstanceId sees a listener that was set
        // after the methods were made.
        const auto listener = std::make_shared<std::shared_ptr<Object>>();
        return std::make_shared<Object>("Analytics",
            std::map<std::string, Method>{{"setVantorProxyListener",
                                              [listener](Bridge::Arguments arguments) {
                                                  *listener = Bridge::ToObject(Bridge::Argument(arguments, 0));
                                                  return Bridge::Value();
                                              }},
                {"getAppInstanceId", [listener](Bridge::Arguments) {
                     // The answer goes to the listener and not to the caller, who gets an empty
                     // value. The listener is copied at the request, so a later change does not
                     // redirect an answer under way.
                     Engine::Background::Run(
                         [listener = *listener] { listener->Call("AppInstanceIdReceived", "desktop"); });
                     return Bridge::Value();
                 }}});
    }
};

} // namespace
} // namespace Firebase

void DescribeFirebaseAnalyticsStandIn(Engine::Types& types)
{
    using namespace Firebase;
    // Both go by the names of their Java classes, the same that the constructors hand to Object.
    types.Add<BundleStandIn>("android.os.Bundle").Base<Engine::Bridge::Object>();
    types.Add<FirebaseAnalyticsStandIn>(AndroidFirebase::FirebaseAnalyticsJavaClass).Base<Engine::Bridge::Object>();
}

} // namespace Halvern
