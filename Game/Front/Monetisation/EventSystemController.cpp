/*
 * Switches the pointer on or off through a static method and tells the component that woke last,
 * if there is one. The calls are not counted: one switch on undoes several switches off.
 */
#include "Game/Front/Monetisation/EventSystemController.h"

#include "Engine/Canvas/Pointer.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/World/ApplicationPauseHelper.h"

void EventSystemController::OnWake()
{
    instance = *this;
    Listen(ApplicationPauseHelper::ApplicationPausedEvent(), [](bool isPaused) {
        if (!isPaused)
            SetEventSystem(true);
    });
}

void EventSystemController::SetEventSystem(bool state)
{
    // Listeners hear of changes only; asking for the state that already holds raises nothing.
    if (Engine::Pointer::IsEnabled() == state)
        return;
    Engine::Pointer::SetEnabled(state);
    if (instance)
        instance->EventSystemStateChanged.Raise(state);
}

void DescribeEventSystemController(Engine::Types& types)
{
    types.Add<EventSystemController>("EventSystemController")
        .Base<Component>()
        .Field("EventSystemStateChanged", &EventSystemController::EventSystemStateChanged);
}
