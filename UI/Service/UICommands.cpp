/*
 * Passes commands from scenes on to the UI service by window key. The service is looked up at each
 * call, and without one the command does nothing. The window that the service returns is dropped.
 */
#include "UI/Service/UICommands.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Engine/Types/Types.h"

namespace Halvern::UI {

void UICommands::ShowWindow(const std::string& windowKey)
{
    if (Core::UI())
        Core::UI()->ShowWindow(windowKey);
}

void UICommands::HideWindow(const std::string& windowKey)
{
    if (Core::UI())
        Core::UI()->HideWindow(windowKey);
}

void DescribeUICommands(Engine::Types& types)
{
    types.Add<UICommands>("Halvern.UI.UICommands")
        .Operation("ShowWindow", &UICommands::ShowWindow)
        .Operation("HideWindow", &UICommands::HideWindow);
}

} // namespace Halvern::UI
