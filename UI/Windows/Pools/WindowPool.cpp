#include "UI/Windows/Pools/WindowPool.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "UI/Hierarchy/Hierarchy.h"
#include "UI/Windows/Window.h"

#include <ranges>

namespace Halvern::UI {

WindowPool::WindowPool(Window& originWindow, Engine::SceneObject& poolParent)
    : originWindow(originWindow)
    , poolParent(poolParent)
{
    originWindow.Object().SetParent(&poolParent, Engine::KeepPose::Local);
}

bool WindowPool::Holds(const IWindow& window) const
{
    return originWindow.Get() == &window || std::ranges::count(ObjectsInUse(), &window, &Engine::Ref<IWindow>::Get) > 0;
}

void WindowPool::RemovePool()
{
    const auto copies = ObjectsInUse();
    for (const Engine::Ref<IWindow>& copy : copies | std::views::reverse) {
        if (copy)
            Release(*copy);
    }
    Engine::DestroyNow(poolParent.Get());
}

IWindow* WindowPool::CreateElement()
{
    if (!poolParent || !originWindow)
        return nullptr;
    Window& copy = *Engine::Clone(originWindow->Object(), {.parent = poolParent.Get()}).GetComponent<Window>();
    copy.isInstance = true;
    copy.visibleOnActivation = false; // The origin's show has asked for this copy, and goes on to show it.
    std::string key;
    do
        key = originWindow->Key() + std::to_string(++lastNumber);
    while (Core::UI()->GetWindow(key));
    copy.SetKey(key);
    return &copy;
}

void WindowPool::OnObjectTaken(IWindow& instance)
{
    Core::UI()->RegisterWindow(&instance);
    Engine::SceneObject& object = static_cast<Window&>(instance).Object();
    object.SetLocalScale(originWindow->Object().LocalScale());
    // A window that stretches fills the safe area; one of a size of its own keeps that.
    if (auto* rect = object.GetComponent<Engine::LayoutRect>(); rect && rect->AnchorMin() != rect->AnchorMax())
        rect->SetOffsets({}, {});
}

void WindowPool::OnObjectReturned(IWindow& instance)
{
    auto& copy = static_cast<Window&>(instance);
    if (copy.ParentHierarchy())
        copy.ParentHierarchy()->RemoveWindow(copy);
    // What heard of its removal may have taken it again.
    if (!copy.ParentHierarchy())
        copy.Object().SetParent(poolParent.Get(), Engine::KeepPose::Local);
}

} // namespace Halvern::UI
