/*
 * Climbs from the control's parent to the nearest object whose window takes clicks and hands it
 * the event; if there is none, nothing happens.
 */
#include "UI/Controls/PassClickToWindow.h"

#include "Core/Services/Interfaces/IUIElement.h"
#include "Engine/Objects/SceneObject.h"

namespace Halvern::UI {

void PassClickToWindow(const Engine::SceneObject& control, Engine::PointerEvent& event)
{
    for (const Engine::SceneObject* above = control.Parent(); above; above = above->Parent()) {
        if (auto* window = dynamic_cast<Engine::IPointerClick*>(above->GetComponent<IWindow>()))
            return window->OnPointerClick(event);
    }
}

} // namespace Halvern::UI
