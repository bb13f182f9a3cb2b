/*
 * Declares the service that shares the engine's frame and application calls as events and runs
 * routines for code that has no component. The events live in the service itself, so listeners can
 * be added before Initialize has made the component.
 */
#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Base/Ref.h"

namespace Halvern::Vantor {

// Only declared here; its definition stays in the source file, as nobody else needs it.
class HostStagehand;

// Owns one lasting object whose component passes the engine's calls on.
class StagehandHostService final : public CoreService<IStagehandHostService> {
public:
    ~StagehandHostService() override;

    Engine::Event<>& Update() override { return update; }
    Engine::Event<>& LateFrameUpdate() override { return lateFrameUpdate; }
    Engine::Event<bool>& ApplicationPause() override { return applicationPause; }
    Engine::Event<bool>& ApplicationFocus() override { return applicationFocus; }
    Engine::Event<>& ApplicationQuit() override { return applicationQuit; }
    Engine::Event<>& Disable() override { return disable; }

    // Gives an empty handle while there is no component to run the routine.
    Engine::RoutineHandle StartRoutine(Engine::Routine routine, std::function<void()> callback = {}) override;
    Engine::RoutineHandle InvokeAfter(std::function<void()> callback, float time) override;
    Engine::RoutineHandle InvokeAfterRealtime(std::function<void()> callback, float time) override;
    void CancelInvokeAfter(Engine::RoutineHandle& invocation) override;

private:
    void Initialize() override;
    void Deinitialize() override;

    // Empty until Initialize. The component points back here with a plain pointer, so it must not
    // outlive the service.
    Engine::Ref<HostStagehand> behaviour;
    Engine::Event<> update;
    Engine::Event<> lateFrameUpdate;
    Engine::Event<bool> applicationPause;
    Engine::Event<bool> applicationFocus;
    Engine::Event<> applicationQuit;
    Engine::Event<> disable;
};

} // namespace Halvern::Vantor
