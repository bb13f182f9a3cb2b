/*
 * Keeps the windows as siblings below one object of the main canvas and turns the order of the
 * visible windows into their sibling order.
 */
#include "UI/Hierarchy/TransformHierarchy.h"

#include "UI/Windows/Window.h"

#include <utility>

namespace Halvern::UI {

TransformHierarchy::TransformHierarchy(
    Engine::SceneObject& root, std::shared_ptr<const UIConfigNode> configNode, HierarchyEvents& events)
    : Hierarchy(root, std::move(configNode), events)
    , windowsRoot(CanvasUtility::WindowsRoot(CreateCanvas(ConfigNode().mainCanvas)))
{
}

void TransformHierarchy::AssignWindow(Window& window)
{
    window.Object().SetParent(windowsRoot.Get(), Engine::KeepPose::Local);
}

void TransformHierarchy::SortWindows()
{
    // It grows only for a window that is placed, so a skipped one leaves no gap.
    int index = 0;
    for (Window* window : VisibleWindows()) {
        // One that is being destroyed may have lost its place already.
        if (window->Object().Parent() == windowsRoot.Get())
            window->Object().SetSiblingIndex(index++);
    }
}

} // namespace Halvern::UI
