/*
 * Keeps the window pools and finds the right one by asking each whether it holds a window, as its
 * origin or as a copy in use. A pool is made when a window without one first needs it. The pools'
 * objects hang below one lasting, inactive parent, so Initialize has to run before a pool can be
 * made.
 */
#include "UI/Windows/Pools/WindowsPools.h"

#include "UI/Windows/Window.h"

#include <algorithm>

namespace Halvern::UI {
namespace {

auto Holding(const IWindow& window)
{
    return [&window](const std::shared_ptr<WindowPool>& pool) { return pool->Holds(window); };
}

} // namespace

void WindowsPools::Initialize()
{
    poolsParent = Engine::SceneObject::Create(PoolsParentName);
    poolsParent->Persist();
    poolsParent->SetActive(false);
}

void WindowsPools::Deinitialize()
{
    Engine::DestroyNow(poolsParent.Get());
    pools.clear();
}

IWindow* WindowsPools::GetPooledWindowInstance(IWindow& originWindow)
{
    return GetOrCreateWindowPool(originWindow).GetInstance();
}

void WindowsPools::ReleasePooledWindow(IWindow& window)
{
    const auto found = std::ranges::find_if(pools, Holding(window));
    if (found == pools.end())
        return;
    // This shared pointer keeps the pool alive after the erase below, until RemovePool has
    // finished.
    const auto pool = *found;
    // A copy just goes back to its pool; releasing the origin removes the pool with all its
    // copies.
    if (static_cast<Window&>(window).IsInstance())
        return pool->ReleaseInstance(window);
    pools.erase(found);
    pool->RemovePool();
}

IWindowPool* WindowsPools::GetWindowPool(const IWindow& window)
{
    const auto found = std::ranges::find_if(pools, Holding(window));
    return found == pools.end() ? nullptr : found->get();
}

IWindowPool& WindowsPools::GetOrCreateWindowPool(IWindow& window)
{
    // A copy in use leads to the pool of its origin, so no pool is made for the copy itself.
    if (IWindowPool* pool = GetWindowPool(window))
        return *pool;
    auto* origin = dynamic_cast<Window*>(&window);
    if (!origin)
        throw std::invalid_argument("WindowPool works only with Window class type.");
    if (!poolsParent)
        throw std::invalid_argument("Could not create window pool for origin window with key: " + window.Key() + ".");
    Engine::SceneObject& parent = Engine::SceneObject::Create(origin->Object().Name() + " Pool", poolsParent.Get());
    return *pools.emplace_back(std::make_shared<WindowPool>(*origin, parent));
}

} // namespace Halvern::UI
