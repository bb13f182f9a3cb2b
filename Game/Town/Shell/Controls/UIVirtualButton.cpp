/*
 * Reports the press and the release of a screen button as true and false. The grip pairs them:
 * only the pointer that took it can end the press, and disabling the component ends it too.
 */
#include "Game/Town/Shell/Controls/UIVirtualButton.h"

#include "Engine/Types/Types.h"

void UIVirtualButton::OnPointerDown(PointerEvent& event)
{
    if (grip.Take(event))
        buttonStateOutputEvent.Raise(true);
}

void UIVirtualButton::OnPointerUp(PointerEvent& event)
{
    if (grip.IsOf(event))
        Release();
}

void UIVirtualButton::Release()
{
    // Keeps false from being raised when nobody held the button.
    if (grip.LetGo())
        buttonStateOutputEvent.Raise(false);
}

void DescribeUIVirtualButton(Engine::Types& types)
{
    types.Add<UIVirtualButton>("UIVirtualButton")
        .Base<Component>()
        .Field("buttonStateOutputEvent", &UIVirtualButton::buttonStateOutputEvent)
        .Field("buttonClickOutputEvent", &UIVirtualButton::buttonClickOutputEvent);
}
