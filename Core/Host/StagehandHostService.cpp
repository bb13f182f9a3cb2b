/*
 * Creates a persistent object whose component turns the engine's calls into the service's events
 * and runs its routines. The delayed calls are routines too: they wrap the callback in a coroutine
 * and go through StartRoutine. Nothing can be started before Initialize, and Deinitialize destroys
 * the object with its component.
 */
#include "Core/Host/StagehandHostService.h"

#include "Core/Host/StagehandWatcher.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Types/Types.h"

#include <utility>

namespace Halvern::Vantor {

class HostStagehand final : public Engine::Component {
public:
    StagehandHostService* service = nullptr; // Destroys this before it goes.

    // The component uses the service pointer unchecked in each of these calls.
    void OnUpdate() override { service->Update().Raise(); }
    void OnLateUpdate() override { service->LateFrameUpdate().Raise(); }
    void OnApplicationPause(bool isPaused) override { service->ApplicationPause().Raise(isPaused); }
    void OnApplicationFocus(bool hasFocus) override { service->ApplicationFocus().Raise(hasFocus); }
    void OnApplicationQuit() override { service->ApplicationQuit().Raise(); }
    void OnDisabled() override { service->Disable().Raise(); }
};

namespace {

// The parameters are values because a coroutine keeps them in its frame; references could dangle
// once it is suspended. If the routine is stopped midway, the callback is not called.
Engine::Routine RunThenCall(Engine::Routine routine, std::function<void()> callback)
{
    co_await std::move(routine);
    callback();
}

template<class Time>
Engine::Routine CallAfter(std::function<void()> callback, float time)
{
    // A negative time waits on a condition that is never true, so the callback never comes, but
    // the handle can still be stopped.
    if (time < 0)
        co_await Engine::Until{[] { return false; }};
    co_await Time{time};
    callback();
}

} // namespace

StagehandHostService::~StagehandHostService()
{
    // Done in the destructor's body, while the events that the component may raise still exist.
    Deinitialize();
}

void StagehandHostService::Initialize()
{
    Engine::SceneObject& object = Engine::SceneObject::Create("StagehandHost");
    object.Persist();
    behaviour = object.AddComponent<HostStagehand>();
    // Set at once, before the engine's frame calls need it.
    behaviour->service = this;
}

void StagehandHostService::Deinitialize()
{
    if (behaviour)
        Engine::DestroyNow(&behaviour->Object());
}

Engine::RoutineHandle StagehandHostService::StartRoutine(Engine::Routine routine, std::function<void()> callback)
{
    // Without a host the routine is discarded unstarted and its callback is not called; the caller
    // gets an empty handle.
    if (!behaviour)
        return {};
    return behaviour->StartRoutine(
        callback ? RunThenCall(std::move(routine), std::move(callback)) : std::move(routine));
}

Engine::RoutineHandle StagehandHostService::InvokeAfter(std::function<void()> callback, float time)
{
    // An empty callback starts no routine, since CallAfter would call it unchecked.
    return callback ? StartRoutine(CallAfter<Engine::Seconds>(std::move(callback), time)) : Engine::RoutineHandle();
}

Engine::RoutineHandle StagehandHostService::InvokeAfterRealtime(std::function<void()> callback, float time)
{
    return callback ? StartRoutine(CallAfter<Engine::RealSeconds>(std::move(callback), time)) : Engine::RoutineHandle();
}

void StagehandHostService::CancelInvokeAfter(Engine::RoutineHandle& invocation)
{
    // Also reached when the call has already been made; the warning does not keep Stop from being
    // called.
    if (!invocation.IsRunning())
        Log::Warning("Could not find delegate. Impossible to cancel invokation.");
    invocation.Stop();
}

} // namespace Halvern::Vantor

namespace Halvern {

void DescribeStagehandHostService(Engine::Types& types)
{
    types.Add<Vantor::StagehandHostService>("Halvern.Vantor.StagehandHostService")
        .Base<Vantor::IStagehandHostService>()
        .With(RequiredServices<>())
        .With(InitializeAfterServices<Logging::ILoggerConfiguratorService>())
        .FormerlyKnownAs("Halvern.Vantor.StagehandHost");
    types.Add<StagehandWatcher>("Halvern.StagehandWatcher").Base<Engine::Component>();
}

} // namespace Halvern
