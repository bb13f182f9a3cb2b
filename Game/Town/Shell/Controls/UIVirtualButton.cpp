#include "Game/Town/Shell/Controls/UIVirtualButton.h"

#include "Engine/Types/Types.h"

#include <utility>

void UIVirtualButton::OnPointerDown(PointerEvent&)
{
    isHeld = true;
    buttonStateOutputEvent.Raise(true);
}

void UIVirtualButton::Release()
{
    if (std::exchange(isHeld, false))
        buttonStateOutputEvent.Raise(false);
}

void DescribeUIVirtualButton(Engine::Types& types)
{
    types.Add<UIVirtualButton>("UIVirtualButton")
        .Base<Component>()
        .Field("buttonStateOutputEvent", &UIVirtualButton::buttonStateOutputEvent)
        .Field("buttonClickOutputEvent", &UIVirtualButton::buttonClickOutputEvent);
}
