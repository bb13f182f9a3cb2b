/*
 * Holds a lock on the hierarchy from the start of a show to a completed hide, and refuses to be
 * enabled while another window has the focus.
 */
#include "UI/Windows/ModalWindow.h"

#include "Engine/Types/Types.h"
#include "UI/Hierarchy/Hierarchy.h"

namespace Halvern::UI {

void ModalWindow::Enable(EnableCallArgs& args)
{
    if (ParentHierarchy() && ParentHierarchy()->CurrentFocusedWindow() != this) {
        LogElementEvent("Modal enable terminated, because it's not a top window in the focus queue'");
        args.Terminate();
    }
    // Lets the window be enabled in spite of the lock, which may be its own.
    args.overrideHierarchyLock = true;
    FocusableWindow::Enable(args);
}

void ModalWindow::ExecuteShow(const ShowCall& args)
{
    if (!args->IsTerminated())
        ParentHierarchy()->Lock(*this);
    FocusableWindow::ExecuteShow(args);
}

void ModalWindow::HideSuccessful(const HideCall& args)
{
    FocusableWindow::HideSuccessful(args);
    // Tested after the base call, because a listener there may have turned the hide round; the
    // lock then stays.
    if (ParentHierarchy() && IsHidden())
        ParentHierarchy()->Unlock(*this);
}

void DescribeModalWindow(Engine::Types& types)
{
    types.Add<ModalWindow>("Halvern.UI.ModalWindow").Base<FocusableWindow>();
}

} // namespace Halvern::UI
