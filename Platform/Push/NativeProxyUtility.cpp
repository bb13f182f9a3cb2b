/*
 * Keeps scene objects that native plug-ins address by name, at most one for each pair of component
 * type and object name. They hang under a common parent that is made on first need. The table
 * lives in the current world, and its references may have gone empty, so they are tested before
 * use.
 */
#include "Platform/Push/NativeProxyUtility.h"

#include "Engine/Objects/World.h"

#include <map>
#include <stdexcept>
#include <utility>

namespace Halvern::Firebase {
namespace {

struct Proxies {
    Engine::Ref<Engine::SceneObject> parent;
    std::map<std::pair<const Engine::Type*, std::string>, Engine::Ref<Engine::Component>> components;
};

Proxies& All()
{
    return Engine::World::Current().Room<Proxies>();
}

} // namespace

Engine::SceneObject& NativeProxyUtility::NativeProxyParent()
{
    if (!All().parent) {
        All().parent = Engine::SceneObject::Create(NativeProxyParentName);
        All().parent->Persist();
    }
    return *All().parent;
}

Engine::Component& NativeProxyUtility::GetOrAdd(const Engine::Type& type, const std::string& gameObjectName,
    const std::function<void(Engine::Component&)>& initialize, const std::vector<const Engine::Type*>& extraComponents)
{
    // Adds an empty entry for a new key. An entry whose component is gone looks the same, and is
    // filled again in place.
    Engine::Ref<Engine::Component>& proxy = All().components[{&type, gameObjectName}];
    if (proxy)
        return *proxy;
    Engine::SceneObject& parent = NativeProxyParent();
    Engine::SceneObject& object = Engine::SceneObject::Create(gameObjectName);
    // Inactive until initialize has run, so that the component does not start half set up.
    object.SetActive(false);
    proxy = object.AddComponent(type);
    if (!proxy)
        throw std::invalid_argument(type.FullName() + " is no component");
    for (const Engine::Type* extra : extraComponents)
        object.AddComponent(*extra);
    object.SetParent(&parent, Engine::KeepPose::Local);
    object.SetLocalPosition({});
    initialize(*proxy);
    object.SetActive(true);
    return *proxy;
}

bool NativeProxyUtility::Remove(const Engine::Type& type, const std::string& gameObjectName)
{
    const auto found = All().components.find({&type, gameObjectName});
    if (found == All().components.end())
        return false;
    // A copy, because erasing the entry destroys the reference that found points to.
    const Engine::Ref<Engine::Component> proxy = found->second;
    All().components.erase(found);
    // The entry is cleared away even so, but nothing was left to destroy.
    if (!proxy)
        return false;
    Engine::DestroyNow(&proxy->Object()); // A new one may come at once, and must be the first of its name.
    return true;
}

} // namespace Halvern::Firebase
