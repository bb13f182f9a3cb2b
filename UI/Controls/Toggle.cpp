/*
 * Announces the toggle's real changes as content updates and passes its clicks to the window.
 */
#include "UI/Controls/Toggle.h"

#include "Engine/Types/Types.h"
#include "UI/Controls/PassClickToWindow.h"

namespace Halvern::UI {

void DescribeToggle(Engine::Types& types)
{
    types.Add<Toggle>("Halvern.UI.Toggle").Base<Engine::Toggle>();
}

void Toggle::SetOn(bool value, Engine::Notify notify)
{
    const bool before = IsOn();
    Engine::Toggle::SetOn(value, notify);
    // Read back from the base, not taken from the argument: a call that leaves the state alone
    // raises nothing.
    if (IsOn() != before)
        valueChanged.Raise(IsOn());
}

void Toggle::OnPointerClick(Engine::PointerEvent& event)
{
    PassClickToWindow(Object(), event);
    Engine::Toggle::OnPointerClick(event);
}

} // namespace Halvern::UI
