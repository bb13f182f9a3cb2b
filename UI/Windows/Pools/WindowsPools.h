#pragma once

#include "UI/Windows/Pools/WindowPool.h"

#include <memory>
#include <vector>

namespace Halvern::UI {

class WindowsPools final : public IWindowsPools {
public:
    static constexpr const char* PoolsParentName = "CoreWindowsPools";

    void Initialize();
    // Destroys every origin and idle copy.
    void Deinitialize();

    IWindow* GetPooledWindowInstance(IWindow& originWindow) override;
    void ReleasePooledWindow(IWindow& window) override;
    IWindowPool* GetWindowPool(const IWindow& window) override;
    IWindowPool& GetOrCreateWindowPool(IWindow& window) override;

private:
    Engine::Ref<Engine::SceneObject> poolsParent;
    std::vector<std::shared_ptr<WindowPool>> pools; // Shared with a release under way, whose callbacks may remove it.
};

} // namespace Halvern::UI
