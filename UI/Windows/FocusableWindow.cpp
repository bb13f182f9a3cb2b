/*
 * Ties the showing, hiding and clicking of a window to the focus kept by its Hierarchy. Requests
 * for focus go to the hierarchy, while Focus and Unfocus here keep the window's own flag and raise
 * its events. Listeners may remove the window during such a request, so the parent is tested again
 * before the base class continues.
 */
#include "UI/Windows/FocusableWindow.h"

#include "Engine/Types/Types.h"
#include "UI/Hierarchy/Hierarchy.h"

#include <utility>

namespace Halvern::UI {

void FocusableWindow::Focus()
{
    LogElementEvent("Focus requested");
    // The flag changes before the event, so listeners see the new state, and a repeated call
    // raises nothing.
    if (std::exchange(isFocused, true))
        return;
    focused.Raise();
    LogElementEvent("Focused");
}

void FocusableWindow::Unfocus()
{
    LogElementEvent("Un-focus requested");
    if (!std::exchange(isFocused, false))
        return;
    unfocused.Raise();
    LogElementEvent("Unfocused");
}

void FocusableWindow::OnPointerClick(Engine::PointerEvent&)
{
    if (isFocused || !IsVisible() || !IsEnabled())
        return;
    Hierarchy& hierarchy = *ParentHierarchy();
    hierarchy.Focus(*this);
    // RenderOffset depends on the focus, so the drawing order is brought up to date after it has
    // moved.
    hierarchy.UpdateRenderQueue(*this);
}

void FocusableWindow::ExecuteShow(const ShowCall& args)
{
    if (ParentHierarchy() && !args->IsTerminated()) {
        ParentHierarchy()->StartFocusTransition(*args);
        if (!isFocused)
            ParentHierarchy()->Focus(*this);
    }
    // Who heard of the focus, or of a modal lock, may have taken the window away.
    if (!ParentHierarchy())
        args->Terminate();
    Window::ExecuteShow(args);
}

void FocusableWindow::ExecuteHide(const HideCall& args)
{
    ParentHierarchy()->StartFocusTransition(*args);
    // Without this flag the window keeps the focus until HideSuccessful.
    if (args->unfocusAtStart)
        ParentHierarchy()->Unfocus(*this);
    // The same here.
    if (!ParentHierarchy())
        args->Terminate();
    Window::ExecuteHide(args);
}

void FocusableWindow::HideSuccessful(const HideCall& args)
{
    if (ParentHierarchy())
        ParentHierarchy()->Unfocus(*this);
    // Who heard of that may have turned it round.
    if (IsHiding())
        Window::HideSuccessful(args);
}

void DescribeFocusableWindow(Engine::Types& types)
{
    types.Add<FocusableWindow>("Halvern.UI.FocusableWindow").Base<Window>();
}

} // namespace Halvern::UI
