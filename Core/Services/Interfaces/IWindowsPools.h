#pragma once

#include "Core/Services/Interfaces/IUIElement.h"
#include "Engine/Base/Ref.h"

#include <cstdint>
#include <vector>

namespace Halvern::UI {

// The copies of one window. A copy is registered, under the window's key and a number, while it is in use.
class IWindowPool {
public:
    virtual ~IWindowPool() = default;

    // In the order in which they were handed out.
    virtual const std::vector<Engine::Ref<IWindow>>& InstancesInUse() const = 0;
    virtual IWindow* GetInstance() = 0;
    virtual void ReleaseInstance(IWindow& instance) = 0;
    // Makes copies until so many are idle.
    virtual void Populate(std::uint32_t size) = 0;
    // Destroys the window and all its copies.
    virtual void RemovePool() = 0;
};

// One pool for each window that shows as copies of itself.
class IWindowsPools {
public:
    virtual ~IWindowsPools() = default;

    virtual IWindow* GetPooledWindowInstance(IWindow& originWindow) = 0;
    // A copy goes back to its pool, an origin takes its pool away with it; any other window is left alone.
    virtual void ReleasePooledWindow(IWindow& window) = 0;
    // Of an origin or a copy in use; none for any other.
    virtual IWindowPool* GetWindowPool(const IWindow& window) = 0;
    virtual IWindowPool& GetOrCreateWindowPool(IWindow& window) = 0;
};

} // namespace Halvern::UI
