/*
 * Collects the windows below a scene's group object and switches them off when the group wakes.
 */
#include "UI/Service/WindowGroup.h"

#include "Core/Collections/ExtensionMethods.h"
#include "Engine/Types/Types.h"
#include "UI/Windows/Window.h"

namespace Halvern::UI {

std::vector<Window*> WindowGroup::GetWindows() const
{
    return ExtensionMethods::GetFirstComponents<Window>(Object());
}

void WindowGroup::OnWake()
{
    // Set before the loop, so that whatever runs during it already sees HasWoken as true.
    hasWoken = true;
    for (Window* window : GetWindows())
        window->Object().SetActive(false);
}

void DescribeWindowGroup(Engine::Types& types)
{
    types.Add<WindowGroup>("Halvern.UI.WindowGroup")
        .Base<Engine::Component>()
        .FormerlyKnownAs("Halvern.UI.Internal.WindowGroup");
}

} // namespace Halvern::UI
