/*
 * Adds to the engine's text field that clicks reach the window and that a finished edit is
 * announced.
 */
#include "UI/Controls/InputField.h"

#include "Engine/Types/Types.h"
#include "UI/Controls/PassClickToWindow.h"

namespace Halvern::UI {

void DescribeInputField(Engine::Types& types)
{
    types.Add<InputField>("Halvern.UI.InputField").Base<Engine::TextField>();
}

void InputField::OnPointerClick(Engine::PointerEvent& event)
{
    PassClickToWindow(Object(), event);
    Engine::TextField::OnPointerClick(event);
}

void InputField::EditEnded()
{
    Engine::TextField::EditEnded();
    // Not compared with the earlier text, so an unchanged one is announced too.
    valueChanged.Raise(std::string(Text()));
}

} // namespace Halvern::UI
