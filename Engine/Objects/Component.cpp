/*
 * Lets a component switch itself, run routines and put off calls, by way of what the current World
 * keeps. The component itself holds only handles and flags for these. Die stops its routines and
 * tasks and drops its subscriptions, and the destructor stops routines again for one that never
 * went through Die.
 */
#include "Engine/Objects/Component.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"

#include <algorithm>

namespace Engine {

Component::~Component()
{
    StopRoutines();
}

void Component::Die()
{
    isDestroyed = true;
    subscriptions.Clear();
    StopRoutines();
    EndTasks();
    Forget();
}

void Component::SetEnabled(bool enabled)
{
    if (isEnabled == enabled)
        return;
    isEnabled = enabled;
    // While the object is off or asleep only the flag changes; the World is told just for an
    // active one.
    if (!object || !object->isActiveInTree || object->isAsleep)
        return;
    if (enabled)
        World::Current().SwitchOn(*this);
    else
        World::Current().SwitchOff(*this);
}

bool Component::IsActiveAndEnabled() const
{
    return isEnabled && object && object->IsActiveInTree();
}

// Needs an object, so it cannot be called from a constructor.
RoutineHandle Component::StartRoutine(Routine routine)
{
    if (!object->IsActiveInTree()) {
        PlainLog::Warning("A routine cannot start on \"" + object->Path() + "\", which is not active.");
        return {};
    }
    return World::Current().RunningRoutines().Start(std::move(routine), this);
}

void Component::StopRoutines()
{
    // The list is taken away first, so stopping a routine cannot disturb the walk, and a second
    // call finds nothing.
    for (RoutineHandle& routine : std::exchange(startedRoutines, {}))
        routine.Stop();
}

void Component::AddDelayedCall(OperationKey key, std::function<void()> call, float seconds, float repeatEvery)
{
    hasDelayedCalls = true;
    World::Current().delayedCalls.push_back({.component = this,
        .belongsToComponent = true,
        .key = key,
        .call = std::move(call),
        .due = Clock::Time() + seconds,
        .repeatEvery = repeatEvery,
        .begunInFrame = Clock::FrameCount()});
}

void Component::CancelDelayedCall(OperationKey key)
{
    if (!hasDelayedCalls)
        return;
    // Marks every match and removes none, so the places in the list hold.
    for (auto& delayed : World::Current().delayedCalls) {
        if (delayed.key == key && delayed.component == this)
            delayed.isCancelled = true;
    }
}

bool Component::HasDelayedCall(OperationKey key) const
{
    if (!hasDelayedCalls)
        return false;
    const auto& calls = World::Current().delayedCalls;
    return std::any_of(calls.begin(), calls.end(),
        [&](const auto& delayed) { return delayed.key == key && !delayed.isCancelled && delayed.component == this; });
}

} // namespace Engine
