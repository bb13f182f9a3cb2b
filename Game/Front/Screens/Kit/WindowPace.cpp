/*
 * Copies its two durations into the window on the same object, once on waking, so later changes to
 * the fields do not reach the window. Without a window it does nothing.
 */
#include "Game/Front/Screens/Kit/WindowPace.h"

#include "Engine/Types/Types.h"
#include "UI/Windows/Window.h"

void WindowPace::OnWake()
{
    auto* window = Object().GetComponent<Halvern::UI::Window>();
    if (!window)
        return;
    window->showTransitionTime = showSeconds;
    window->hideTransitionTime = hideSeconds;
    window->equalTransitionTime = false;
}

void DescribeWindowPace(Engine::Types& types)
{
    types.Add<WindowPace>("WindowPace")
        .Base<Component>()
        .Field("showSeconds", &WindowPace::showSeconds)
        .Field("hideSeconds", &WindowPace::hideSeconds);
}
