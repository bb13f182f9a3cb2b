/*
 * Passes a pointer click to the window around the button before the engine's button handles it,
 * and lets a press raise Click and report its tracking name to the UI service.
 */
#include "UI/Controls/Button.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Engine/Types/Types.h"
#include "UI/Controls/PassClickToWindow.h"

namespace Halvern::UI {

void DescribeButton(Engine::Types& types)
{
    types.Add<Button>("Halvern.UI.Button").Base<Engine::Button>().Field("trackingId", &Button::trackingId);
}

void Button::Press()
{
    // Asked here as well, because OnClick below would otherwise run for a disabled button.
    if (!IsInteractable())
        return;
    Engine::Button::Press();
    OnClick();
}

void Button::OnPointerClick(Engine::PointerEvent& event)
{
    PassClickToWindow(Object(), event);
    Engine::Button::OnPointerClick(event);
}

void Button::OnClick()
{
    Click.Raise(*this);
    if (!trackingId.empty() && Core::UI())
        Core::UI()->ButtonWasClicked(trackingId);
}

} // namespace Halvern::UI
