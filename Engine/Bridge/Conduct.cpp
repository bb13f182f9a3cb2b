/*
 * Makes a plug-in class misbehave on demand, so that the game's handling of silence, delay,
 * failure and nonsense can be tried out. SetConduct replaces the class by a wrapper whose methods
 * all pass through CallPlugin. That wraps in turn the listeners handed in and the objects handed
 * out, so the conduct follows them. All wrappers of a class share one atomic value and read it at
 * each call, so a change also reaches listeners given earlier. Messages sent by an object's name
 * join the same path in SendMessage.
 */
#include "Engine/Bridge/Conduct.h"

#include "Engine/Base/MainThread.h"
#include "Engine/Base/Task.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/SceneObject.h"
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
    // The copies in each lambda keep the object and the conduct alive as long as the wrapper. The
    // method names stay the same, so code that looks through Methods sees no difference.
    for (const auto& [name, method] : object->Methods())
        methods[name] = [=](Arguments arguments) { return call(object, conduct, name, arguments); };
    return std::make_shared<Object>(object->Name(), std::move(methods));
}

// Takes its parameters by value, since the coroutine goes on after its caller has returned and
// references would dangle.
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
    constexpr std::pair<std::string_view, const char*> endings[] = {
        {"Succeeded", "Failed"}, {"Received", "Failed"}, {"Success", "Fail"}};
    for (const auto& [good, bad] : endings) {
        if (!method.ends_with(good))
            continue;
        // LoadSucceeded becomes LoadFailed, if the listener has such a method. Otherwise the
        // original method is called, with the problem in place of its last argument.
        const std::string failure = method.substr(0, method.size() - good.size()) + bad;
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
    // Opens a JSON object without closing it, and ends in the first byte of a two-byte character
    // whose second is absent.
    if (std::holds_alternative<std::string>(value))
        return "{\"\xC3";
    return std::holds_alternative<std::monostate>(value) ? Value(true) : Value();
}

Value CallListener(
    const ObjectPointer& listener, const SharedConduct& conduct, const std::string& method, Arguments arguments)
{
    // The span belongs to the caller and may be gone before a late call; garbling needs a copy to
    // change as well.
    Values passed(arguments.begin(), arguments.end());
    switch (*conduct) {
    case Conduct::Silent:
        return {};
    case Conduct::Late:
        // A plug-in may call from another thread, so the wait is started on the main one. The
        // plug-in gets an empty result at once.
        MainThread::Post([=] { CallLate(listener, method, passed); });
        return {};
    case Conduct::Failing:
        return TellFailure(*listener, method, std::move(passed));
    case Conduct::Nonsense:
        std::ranges::transform(passed, passed.begin(), Garble);
        break;
    // Throwing ends up here too: it concerns calls into the plug-in, and its listeners are called
    // as usual.
    default:
        break;
    }
    return listener->Invoke(method, passed);
}

Value CallPlugin(
    const ObjectPointer& plugin, const SharedConduct& conduct, const std::string& method, Arguments arguments)
{
    // Thrown before the plug-in is called, so the call has no effect there.
    if (*conduct == Conduct::Throwing)
        throw Error(fmt::format("{} has thrown an exception in {}.", plugin->Name(), method));
    Values passed(arguments.begin(), arguments.end());
    for (Value& value : passed) {
        // Only objects that are present are wrapped; a null one is passed on as it is.
        if (auto* listener = std::get_if<ObjectPointer>(&value); listener && *listener)
            *listener = Redirect(*listener, conduct, CallListener);
    }
    const Value result = plugin->Invoke(method, passed);
    // An object is wrapped even under Nonsense, so only its methods' results are garbled, not the
    // object itself.
    if (const auto* object = std::get_if<ObjectPointer>(&result); object && *object)
        return Redirect(*object, conduct, CallPlugin);
    return *conduct == Conduct::Nonsense ? Garble(result) : result;
}

// An entry here also means that the class has already been wrapped.
struct Conducts {
    std::map<std::string, std::shared_ptr<std::atomic<Conduct>>> byClass;
};

// Stands for an object of the scene, whose operations are its methods. It is looked for anew at each call.
ObjectPointer ListenerNamed(const std::string& path)
{
    std::map<std::string, Object::Method> methods;
    const SceneObject* present = Scenes::FindObject(path);
    for (const Component* component : present ? present->GetComponents<Component>() : std::vector<Component*>()) {
        for (const Operation& operation : component->DynamicType().Operations()) {
            // Keeps the path and not the object, which may be destroyed before a late call; the
            // call then does nothing.
            methods[operation.Name()] = [path, name = operation.Name()](Arguments arguments) {
                if (SceneObject* object = Scenes::FindObject(path))
                    object->Send(name, ToText(Argument(arguments, 0)));
                return Value();
            };
        }
    }
    return std::make_shared<Object>(path, std::move(methods));
}

} // namespace

void SendMessage(
    const std::string& className, const std::string& object, const std::string& operation, const std::string& text)
{
    // Posted, so the sender may be on any thread and returns before the operation runs. The lambda
    // holds its own copies of the texts.
    MainThread::Post([=] {
        const auto listener = ListenerNamed(object);
        const auto& chosen = World::Current().Room<Conducts>().byClass;
        const auto conduct = chosen.find(className);
        const Value argument = text;
        // An unknown object or operation is dropped quietly here, where Invoke would throw.
        if (!listener->Methods().contains(operation))
            return;
        if (conduct == chosen.end())
            listener->Invoke(operation, {&argument, 1});
        else
            CallListener(listener, conduct->second, operation, {&argument, 1});
    });
}

void SetConduct(const std::string& className, Conduct conduct)
{
    auto& chosen = World::Current().Room<Conducts>().byClass[className];
    // Wraps only the first time; a second wrapper round the first would apply the conduct twice.
    // Whoever fetched the class before this still holds the unwrapped object, so set the conduct
    // first.
    if (!chosen) {
        chosen = std::make_shared<std::atomic<Conduct>>();
        Provide(Redirect(Class(className), chosen, CallPlugin));
    }
    *chosen = conduct;
}

} // namespace Engine::Bridge
