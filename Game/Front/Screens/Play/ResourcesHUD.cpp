/*
 * Registers the wallet window as a HudWindow, without fields.
 */
#include "Game/Front/Screens/Play/ResourcesHUD.h"

#include "Engine/Types/Types.h"

void DescribeResourcesHUD(Engine::Types& types)
{
    types.Add<ResourcesHUD>("ResourcesHUD").Base<Halvern::UI::HudWindow>();
}
