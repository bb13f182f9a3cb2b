#pragma once

#include "Core/Collections/ObjectPool.h"
#include "UI/Hierarchy/Hierarchy.h"

#include <map>

namespace Halvern::UI {

// For windows that need canvases of their own settings. Each run of visible windows that follow each other and name the
// same canvas gets one; hidden windows are parked on one that takes no pointer.
class CanvasHierarchy final : public Hierarchy {
public:
    CanvasHierarchy(Engine::SceneObject& root, std::shared_ptr<const UIConfigNode> configNode, HierarchyEvents& events);

    void AssignWindow(Window& window) override;

private:
    // The canvases of one configuration.
    struct Kind {
        std::unique_ptr<ObjectPool<Engine::Canvas>> pool;
        Engine::Ref<Engine::Canvas> parking;
    };
    struct SortedCanvas {
        Kind* kind = nullptr;
        Engine::Ref<Engine::Canvas> canvas;
        std::vector<Engine::Ref<Window>> windows;
    };

    void AddKind(const CanvasConfiguration& configuration);
    Kind& KindOf(const Window& window);
    void Park(Window& window);
    void SortWindows() override;
    std::vector<SortedCanvas> FindRuns();

    std::map<std::string, Kind> kinds;
    std::vector<SortedCanvas> sortedCanvases; // The lowest first.
};

} // namespace Halvern::UI
