/*
 * Carries out calls that name their operation as text. SceneCall::Run collects the arguments that
 * may fit and passes them one by one to Deliver until one is answered, and logs a warning if none
 * is. Without a class name, Deliver asks the target object and then sends it the operation; with
 * one, it calls a static operation or the first component of that class. DescribeSceneEvent
 * registers the fields of the calls and events by name.
 */
#include "Engine/Objects/SceneEvent.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace Engine {

namespace {

// What the operation may be given, in the order of trying.
std::vector<Argument> ArgumentsOf(const SceneCall& call, const Argument& given)
{
    // The first value that is set wins and replaces what the event gives: with both flag and
    // number set, just the flag is passed. The test is whether a value is present, so a stored
    // false or 0 counts.
    if (call.flag)
        return {*call.flag};
    if (call.number)
        return {*call.number};
    if (call.amount)
        return {*call.amount};
    if (call.text)
        return {*call.text};
    if (call.object)
        return {call.object};
    if (!call.component)
        return {given};
    // A scene names a component by the path of its object.
    std::vector<Argument> arguments{call.component};
    // The operation may want a different component of that object, so all of them are candidates
    // after the named one.
    for (Component* beside : call.component->Object().GetComponents<Component>())
        arguments.emplace_back(Ref<Component>(beside));
    return arguments;
}

// Without a component for a static operation. One that throws has answered.
bool CallGuarded(const Type& type, Component* component, std::string_view operation, const Argument& argument)
{
    // Starts as true because a throw skips the assignment. Run then neither repeats the operation
    // with another argument nor warns.
    bool isAnswered = true;
    World::Guard(component, "an operation called by name",
        [&] { isAnswered = type.Call(component ? type.FromTracked(component) : nullptr, operation, argument); });
    return isAnswered;
}

bool Deliver(const SceneCall& call, const Argument& argument)
{
    // Needs a target, which Run has checked for calls without a class name.
    if (call.classType.empty())
        return TypeOf<SceneObject>().Call(call.target.Get(), call.operation, argument)
            || call.target->Send(call.operation, argument);
    const Type* type = Types::Registry().FindIncludingFormerNames(call.classType);
    const Operation* operation = type ? type->FindOperation(call.operation) : nullptr;
    // An unknown class or operation counts as unanswered and leads to the warning in Run.
    if (!operation)
        return false;
    if (operation->IsStatic())
        return CallGuarded(*type, nullptr, call.operation, argument);
    // An operation of an instance whose target is gone has nobody left to call.
    if (!call.target)
        return true;
    for (Component* component : call.target->GetComponents<Component>()) {
        // The class may be a base of the component's own. The first one that fits decides: if it
        // refuses the argument, later components are not asked.
        if (component->DynamicType().Is(*type))
            return CallGuarded(component->DynamicType(), component, call.operation, argument);
    }
    return false;
}

} // namespace

void SceneCall::Run(const Argument& given) const
{
    // With neither target nor class there is nothing to call, and this passes without a warning.
    if (!target && classType.empty())
        return;
    for (const Argument& argument : ArgumentsOf(*this, given)) {
        if (Deliver(*this, argument))
            return;
    }
    PlainLog::Warning("Nothing on \"" + (target ? target->Path() : classType) + "\" answers \"" + operation + "\".");
}

void DescribeSceneEvent(Types& types)
{
    types.Add<SceneCall>("SceneCall")
        .Field("target", &SceneCall::target)
        .Field("classType", &SceneCall::classType)
        .Field("operation", &SceneCall::operation)
        .Field("flag", &SceneCall::flag)
        .Field("number", &SceneCall::number)
        .Field("amount", &SceneCall::amount)
        .Field("text", &SceneCall::text)
        .Field("object", &SceneCall::object)
        .Field("component", &SceneCall::component);
    // Each argument type makes a separate class, so each needs its own registration and its own
    // name.
    types.Add<SceneEvent<>>("SceneEvent").Field("calls", &SceneEvent<>::calls);
    types.Add<SceneEvent<bool>>("SceneBoolEvent").Field("calls", &SceneEvent<bool>::calls);
    types.Add<SceneEvent<int>>("SceneIntEvent").Field("calls", &SceneEvent<int>::calls);
    types.Add<SceneEvent<float>>("SceneFloatEvent").Field("calls", &SceneEvent<float>::calls);
    types.Add<SceneEvent<Vector3>>("SceneVectorEvent").Field("calls", &SceneEvent<Vector3>::calls);
    types.Add<SceneEvent<std::string>>("SceneTextEvent").Field("calls", &SceneEvent<std::string>::calls);
}

} // namespace Engine
