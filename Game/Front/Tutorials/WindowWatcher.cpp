/*
 * Subscribes to the window events of the UI service and hands them to the virtual handlers of
 * derived classes. OnStart calls Watch at once if the core is initialized, or else when its
 * initialization succeeds.
 */
#include "Game/Front/Tutorials/WindowWatcher.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Windows.h"
#include "Game/Missions/MissionController.h"

using Halvern::UI::IWindow;

bool WindowWatcher::IsWaitingAt(int mission)
{
    const Ref<MissionController>& missions = MissionController::Ins;
    return missions && missions->CurrentMission() == mission && !missions->IsMissionInitialized();
}

void WindowWatcher::OnStart()
{
    if (Core::IsInitialized())
        Watch();
    else
        Listen(Core::InitializationSucceeded(), [this] { Watch(); });
}

void WindowWatcher::Watch()
{
    Halvern::UI::IUIService* service = Core::UI();
    if (!service)
        return;
    Listen(service->WindowWillShow(), [this](IWindow& window) { OnWindowWillShow(window); });
    Listen(service->WindowWillHide(), [this](IWindow& window) { OnWindowWillHide(window); });
    // Windows already up raised their event before the subscription, so they are reported here;
    // hidden ones are left out.
    for (IWindow* window : service->GetWindows()) {
        if (window->IsShowing() || window->IsVisible())
            OnWindowWillShow(*window);
    }
}

void DescribeWindowWatcher(Engine::Types& types)
{
    types.Add<WindowWatcher>("WindowWatcher").Base<Component>();
}
