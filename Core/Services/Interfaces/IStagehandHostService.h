#pragma once

#include "Core/Services/ICoreService.h"
#include "Engine/Objects/Routine.h"

#include <functional>

namespace Halvern::Vantor {

// What services, which are no components, need of the engine's frames.
class IStagehandHostService : public ICoreService {
public:
    // Once a frame: before the calls that other threads have posted, and after all updates.
    virtual Engine::Event<>& Update() = 0;
    virtual Engine::Event<>& LateFrameUpdate() = 0;
    virtual Engine::Event<bool>& ApplicationPause() = 0;
    virtual Engine::Event<bool>& ApplicationFocus() = 0;
    virtual Engine::Event<>& ApplicationQuit() = 0;
    virtual Engine::Event<>& Disable() = 0; // The host's own object was switched off.

    // Ends with the service. The callback comes when the routine has finished, not when it is stopped. While the
    // service does not run, nothing starts.
    virtual Engine::RoutineHandle StartRoutine(Engine::Routine routine, std::function<void()> callback = {}) = 0;

    // Calls back once, after seconds of game time or of real time, in the next frame at the earliest. A negative time
    // never passes.
    virtual Engine::RoutineHandle InvokeAfter(std::function<void()> callback, float time) = 0;
    virtual Engine::RoutineHandle InvokeAfterRealtime(std::function<void()> callback, float time) = 0;
    // Warns when the call has already come.
    virtual void CancelInvokeAfter(Engine::RoutineHandle& invocation) = 0;
};

} // namespace Halvern::Vantor
