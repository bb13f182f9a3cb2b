/*
 * Turns a left click, a submit or a call of Press into one raise of clicked, as long as the button
 * is interactable.
 */
#include "Engine/Canvas/Controls/Button.h"

#include "Engine/Types/Types.h"

namespace Engine {

void DescribeButton(Types& types)
{
    types.Add<Button>("Button")
        .Base<Selectable>()
        .Field("clicked", &Button::clicked)
        .Operation("Press", &Button::Press);
}

void Button::Press()
{
    if (IsInteractable())
        clicked.Raise();
}

void Button::OnPointerClick(PointerEvent& event)
{
    if (event.button == MouseButton::Left)
        Press();
}

void Button::OnSubmit()
{
    // No pointer is down here to tint the button, so ShowPress stands in for it.
    Press();
    ShowPress();
}

} // namespace Engine
