/*
 * Sends a back request to one HUD window: of the visible ones that can handle it, the one with the
 * highest sibling index. False tells the caller that none took it.
 */
#include "Game/Screens/Windows.h"

#include "Engine/Objects/SceneObject.h"
#include "UI/Windows/HudWindow.h"

using Halvern::UI::HudWindow;
using Halvern::UI::IBackRequestHandler;

bool PassBackRequestToTopHud()
{
    HudWindow* top = nullptr;
    for (HudWindow* hud : Core::UI()->GetWindows<HudWindow>()) {
        const bool answers = hud->IsVisible() && dynamic_cast<IBackRequestHandler*>(hud);
        if (answers && (!top || hud->Object().SiblingIndex() > top->Object().SiblingIndex()))
            top = hud;
    }
    if (top)
        dynamic_cast<IBackRequestHandler*>(top)->ProcessBackRequest();
    return top != nullptr;
}
