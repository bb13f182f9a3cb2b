#include "Engine/Bridge/Conduct.h"

#include "Engine/Base/MainThread.h"
#include "Engine/Base/Task.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <atomic>
#include <utility>

namespace Engine::Bridge {

namespace {

using ObjectPointer = std::shared_ptr<Object>;
using Values = std::vector<Value>;
// Shared by the class, its objects and the listeners that it was given, which it calls from other threads.
using SharedConduct = std::shared_ptr<const std::atomic<Conduct>>;
using Call = Value (*)(const ObjectPointer&, const SharedConduct&, const std::string& method, Arguments);

// An object of the same methods, which all go through this call.
ObjectPointer Redirect(const ObjectPointer& object, const SharedConduct& conduct, Call call)
{
    std::map<std::string, Object::Method> methods;
    for (const auto& [name, method] : object->Methods())
        methods[name] = [=](Arguments arguments) { return call(object, conduct, name, arguments); };
    return std::make_shared<Object>(object->Name(), std::move(methods));
}

Task<> CallLate(ObjectPointer listener, std::string method, Values arguments)
{
    constexpr double delay = 12; // Seconds; whoever has a limit waits for 10.
    co_await Delay(delay);
    listener->Invoke(method, arguments);
}

// By the call that the listener has for it, or else by the last argument.
Value TellFailure(const Object& listener, const std::string& method, Values arguments)
{
    const Value problem = R"({"error":"The plug-in has failed."})";
    for (const std::string ending : {"Succeeded", "Received"}) {
        if (!method.ends_with(ending))
            continue;
        const std::string failure = method.substr(0, method.size() - ending.size()) + "Failed";
        if (listener.Methods().contains(failure))
            return listener.Invoke(failure, Values{problem});
    }
    if (!arguments.empty())
        arguments.back() = problem;
    return listener.Invoke(method, arguments);
}

// Of another kind, or a text that is neither JSON nor UTF-8.
Value Garble(const Value& value)
{
    if (std::holds_alternative<std::string>(value))
        return "{\"\xC3";
    return std::holds_alternative<std::monostate>(value) ? Value(true) : Value();
}

Value CallListener(
    const ObjectPointer& listener, const SharedConduct& conduct, const std::string& method, Arguments arguments)
{
    Values passed(arguments.begin(), arguments.end());
    switch (*conduct) {
    case Conduct::Silent:
        return {};
    case Conduct::Late:
        MainThread::Post([=] { CallLate(listener, method, passed); });
        return {};
    case Conduct::Failing:
        return TellFailure(*listener, method, std::move(passed));
    case Conduct::Nonsense:
        std::ranges::transform(passed, passed.begin(), Garble);
        break;
    default:
        break;
    }
    return listener->Invoke(method, passed);
}

Value CallPlugin(
    const ObjectPointer& plugin, const SharedConduct& conduct, const std::string& method, Arguments arguments)
{
    if (*conduct == Conduct::Throwing)
        throw Error(fmt::format("{} has thrown an exception in {}.", plugin->Name(), method));
    Values passed(arguments.begin(), arguments.end());
    for (Value& value : passed) {
        if (auto* listener = std::get_if<ObjectPointer>(&value); listener && *listener)
            *listener = Redirect(*listener, conduct, CallListener);
    }
    const Value result = plugin->Invoke(method, passed);
    if (const auto* object = std::get_if<ObjectPointer>(&result); object && *object)
        return Redirect(*object, conduct, CallPlugin);
    return *conduct == Conduct::Nonsense ? Garble(result) : result;
}

struct Conducts {
    std::map<std::string, std::shared_ptr<std::atomic<Conduct>>> byClass;
};

} // namespace

void SetConduct(const std::string& className, Conduct conduct)
{
    auto& chosen = World::Current().Room<Conducts>().byClass[className];
    if (!chosen) {
        chosen = std::make_shared<std::atomic<Conduct>>();
        Provide(Redirect(Class(className), chosen, CallPlugin));
    }
    *chosen = conduct;
}

} // namespace Engine::Bridge
