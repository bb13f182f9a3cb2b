#pragma once

#include "UI/Hierarchy/Hierarchy.h"

namespace Halvern::UI {

// All windows are siblings on the main canvas: the visible ones first, in their order.
class TransformHierarchy final : public Hierarchy {
public:
    TransformHierarchy(
        Engine::SceneObject& root, std::shared_ptr<const UIConfigNode> configNode, HierarchyEvents& events);

    void AssignWindow(Window& window) override;

private:
    void SortWindows() override;

    Engine::Ref<Engine::SceneObject> windowsRoot;
};

} // namespace Halvern::UI
