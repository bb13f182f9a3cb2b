/*
 * Finds windows by their keys through the UI service, and shows, hides or questions them. It also
 * hands a back request to the topmost heads-up display.
 */
#include "Game/Base/Windows.h"

#include "Engine/Objects/SceneObject.h"
#include "UI/Windows/HudWindow.h"

using Halvern::UI::HudWindow;
using Halvern::UI::IBackRequestHandler;

Halvern::UI::IWindow* FindWindow(const std::string& key)
{
    return Core::UI() ? Core::UI()->GetWindow(key) : nullptr;
}

void ShowWindow(const std::string& key)
{
    if (Halvern::UI::IWindow* window = FindWindow(key))
        window->Show();
}

void HideWindow(const std::string& key)
{
    if (Halvern::UI::IWindow* window = FindWindow(key))
        window->Hide();
}

bool IsWindowHidden(const std::string& key)
{
    const Halvern::UI::IWindow* window = FindWindow(key);
    return !window || window->IsHidden();
}

bool IsWindowFocused(const std::string& key)
{
    // The cast of a null pointer gives null, so a missing window and one that cannot take the
    // focus both answer false.
    const auto* window = dynamic_cast<const Halvern::UI::IFocusable*>(FindWindow(key));
    return window && window->IsFocused();
}

bool PassBackRequestToTopHud()
{
    HudWindow* top = nullptr;
    for (HudWindow* hud : Core::UI()->GetWindows<HudWindow>()) {
        const bool answers = (hud->IsVisible() || hud->IsShowing()) && dynamic_cast<IBackRequestHandler*>(hud);
        // The highest sibling index wins, and one that is still coming in competes too.
        if (answers && (!top || hud->Object().SiblingIndex() > top->Object().SiblingIndex()))
            top = hud;
    }
    // He cannot have meant one that is only coming, nor what it covers.
    if (top && !top->IsShowing())
        dynamic_cast<IBackRequestHandler*>(top)->ProcessBackRequest();
    // Also true when the top one was still coming in and got nothing, so the request counts as
    // used up.
    return top != nullptr;
}
