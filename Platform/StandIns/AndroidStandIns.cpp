/*
 * Gives the bridge a few Java classes, each registered under its Java name. Constructing an
 * exception or an intent makes an object that keeps its text. The looper leads through nested
 * holders to a handler, which logs the exception, reports it to the crash service and aborts the
 * program if an application exists.
 */
#include "Core/Logging/Log.h"
#include "Engine/Application/Application.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Types/Types.h"
#include "Platform/CrashReports/AndroidFirebaseCrashlyticsService.h"

#include <cstdlib>
#include <map>
#include <memory>
#include <string>

namespace Halvern {
namespace {

using Engine::Bridge::Argument;
using Engine::Bridge::Arguments;
using Engine::Bridge::Object;
using Engine::Bridge::ToObject;
using Engine::Bridge::ToText;
using Engine::Bridge::Value;

// An instance that remembers the text that it was made with.
Value MakeText(Arguments arguments)
{
    // Copied into the closure, so toString still works when the arguments are gone.
    const std::string text = ToText(Argument(arguments, 0));
    return std::make_shared<Object>(
        text, std::map<std::string, Object::Method>{{"toString", [text](Arguments) -> Value { return text; }}});
}

struct ExceptionStandIn final : Object {
    ExceptionStandIn()
        : Object("java.lang.Exception", {{"<init>", MakeText}})
    {
    }
};

struct IntentStandIn final : Object {
    IntentStandIn()
        : Object("android.content.Intent", {{"<init>", MakeText}})
    {
    }
};

// Leads to the handler of the phone's main thread, which reports what was thrown and ends the program.
struct LooperStandIn final : Object {
    // Callers follow the chain getMainLooper, getThread, getUncaughtExceptionHandler,
    // uncaughtException.
    LooperStandIn()
        : Object("android.os.Looper", {{"getMainLooper", [](Arguments) { return Holder("getThread", MakeThread()); }}})
    {
    }

    // Makes an object with a single getter that returns the same content at each call; nesting one
    // in another builds the chain.
    static Value Holder(const char* getter, const Value& content)
    {
        return std::make_shared<Object>(
            "Looper", std::map<std::string, Method>{{getter, [content](Arguments) { return content; }}});
    }
    static Value MakeThread()
    {
        return Holder("getUncaughtExceptionHandler",
            std::make_shared<Object>("Handler", std::map<std::string, Method>{{"uncaughtException", End}}));
    }
    static Value End(Arguments arguments)
    {
        // Java's uncaughtException takes the thread first and the exception second, hence index 1.
        const std::string problem = ToText(ToObject(Argument(arguments, 1))->Call("toString"));
        Log::ErrorFormat("The program ends: {0}", problem);
        // Must come before the abort, since nothing here runs after it.
        Engine::Bridge::Class(Firebase::AndroidFirebaseCrashlyticsService::FirebaseCrashlyticsJavaClass)
            ->Call("reportException", problem);
        if (Engine::Application::Exists())
            std::abort(); // Like any crash: nothing is saved.
        return {};
    }
};

} // namespace

void DescribeAndroidStandIns(Engine::Types& types)
{
    types.Add<ExceptionStandIn>("java.lang.Exception").Base<Object>();
    types.Add<IntentStandIn>("android.content.Intent").Base<Object>();
    types.Add<LooperStandIn>("android.os.Looper").Base<Object>();
}

} // namespace Halvern
