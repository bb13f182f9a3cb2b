#pragma once

#include "Core/Collections/ObjectPool.h"
#include "Core/Services/Interfaces/IWindowsPools.h"

namespace Halvern::UI {

class Window;

// Keeps a window and its idle copies below an object that is switched off.
class WindowPool final : public IWindowPool, private BaseObjectPool<IWindow> {
public:
    WindowPool(Window& originWindow, Engine::SceneObject& poolParent);

    // Is it the origin, or a copy in use?
    bool Holds(const IWindow& window) const;

    const std::vector<Engine::Ref<IWindow>>& InstancesInUse() const override { return ObjectsInUse(); }
    IWindow* GetInstance() override { return Get(); }
    void ReleaseInstance(IWindow& instance) override { Release(instance); }
    void Populate(std::uint32_t size) override { BaseObjectPool::Populate(size); }
    void RemovePool() override;

private:
    IWindow* CreateElement() override;
    void DestroyElement(IWindow&) override { }
    void OnObjectTaken(IWindow& instance) override;
    void OnObjectReturned(IWindow& instance) override;

    Engine::Ref<Window> originWindow;
    Engine::Ref<Engine::SceneObject> poolParent;
    int lastNumber = 0;
};

} // namespace Halvern::UI
