#pragma once

#include "Engine/Objects/SceneObject.h"
#include "Engine/Types/TypeOf.h"

#include <functional>
#include <string>
#include <vector>

namespace Halvern::Firebase {

// The scene objects to which plug-ins send their messages, by name. They survive the scenes.
class NativeProxyUtility {
public:
    static constexpr const char* NativeProxyParentName = "NativeProxyParent";
    static Engine::SceneObject& NativeProxyParent();

    // The component of this class on the object of that name. A new one is initialised before it wakes.
    template<class T>
    static T& GetOrAddNativeProxy(const std::string& gameObjectName, const std::function<void(T&)>& initializer = {},
        const std::vector<const Engine::Type*>& extraComponents = {})
    {
        const auto initialize = [&](Engine::Component& proxy) {
            if (initializer)
                initializer(static_cast<T&>(proxy));
        };
        return static_cast<T&>(GetOrAdd(Engine::TypeOf<T>(), gameObjectName, initialize, extraComponents));
    }
    // False when there is none.
    template<class T>
    static bool RemoveNativeProxy(const std::string& gameObjectName)
    {
        return Remove(Engine::TypeOf<T>(), gameObjectName);
    }

private:
    static Engine::Component& GetOrAdd(const Engine::Type& type, const std::string& gameObjectName,
        const std::function<void(Engine::Component&)>& initialize,
        const std::vector<const Engine::Type*>& extraComponents);
    static bool Remove(const Engine::Type& type, const std::string& gameObjectName);
};

} // namespace Halvern::Firebase
