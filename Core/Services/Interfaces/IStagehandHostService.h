#pragma once

#include "Core/Services/ICoreService.h"
#include "Engine/Objects/Routine.h"

#include <functional>

namespace Halvern::Vantor {

// Names a delayed call, to cancel it. May outlive it.
using InvocationHandle = Engine::RoutineHandle;

// What the services, which are no components, need of the engine's frames.
class IStagehandHostService : public ICoreService {
public:
    // Once a frame: before the calls that other threads have queued, and after all updates.
    virtual Engine::Event<>& Update() = 0;
    virtual Engine::Event<>& LateFrameUpdate() = 0;
    virtual Engine::Event<bool>& ApplicationPause() = 0;
    virtual Engine::Event<bool>& ApplicationFocus() = 0;
    virtual Engine::Event<>& ApplicationQuit() = 0;
    virtual Engine::Event<>& Disable() = 0; // The host's own object was switched off.
};

} // namespace Halvern::Vantor
