/*
 * Puts a window last among its siblings when it is pressed, and moves it along with the pointer.
 */
#include "Game/Front/Multiplayer/Widgets/UIDraggableWindow.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"

void UIDraggableWindow::OnPointerDown(PointerEvent& event)
{
    Object().SetSiblingIndex(Object().Parent()->ChildCount() - 1);
    event.usesThreshold = false;
}

void UIDraggableWindow::OnDrag(PointerEvent& event)
{
    // Looked up at the first drag and kept for the later ones.
    if (!_canvas)
        _canvas = Engine::Canvas::Of(Object());
    LayoutRect& rect = *Object().GetComponent<LayoutRect>();
    // At a canvas scale of 2, a movement of 10 shifts the window by 5.
    rect.SetAnchoredPosition(rect.AnchoredPosition() + event.movement / _canvas->Scale());
}

void DescribeUIDraggableWindow(Engine::Types& types)
{
    types.Add<UIDraggableWindow>("UIDraggableWindow").Base<Component>().Field("_canvas", &UIDraggableWindow::_canvas);
}
