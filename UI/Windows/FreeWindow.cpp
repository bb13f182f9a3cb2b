/*
 * Sets the flag that makes FocusableWindow::ExecuteHide give up the focus at the start of a hide.
 */
#include "UI/Windows/FreeWindow.h"

#include "Engine/Types/Types.h"

namespace Halvern::UI {

void FreeWindow::Hide(const HideCall& args)
{
    args->unfocusAtStart = true;
    FocusableWindow::Hide(args);
}

void DescribeFreeWindow(Engine::Types& types)
{
    types.Add<FreeWindow>("Halvern.UI.FreeWindow").Base<FocusableWindow>();
}

} // namespace Halvern::UI
