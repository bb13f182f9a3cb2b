#pragma once

#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Engine/Objects/World.h"

#include <memory>
#include <stdexcept>

namespace Halvern::Firebase {

// What speaks to the platform's side in the name of a service: the first described type that implements T, made at the
// first request. It is there before the services are, and outlives each start of them, with everyone who listens.
template<class T>
T& PlatformAdapter(const char* noneFound)
{
    auto& adapter = Engine::World::Current().Room<std::unique_ptr<T>>();
    if (!adapter) {
        const auto types = Utility::ReflectionUtility::GetInheritingTypes<T>();
        if (types.empty())
            throw std::runtime_error(noneFound);
        adapter = Utility::ReflectionUtility::CreateInstance<T>(types.front());
        Log::InfoFormat("Created: {0}", *types.front());
    }
    return *adapter;
}

} // namespace Halvern::Firebase
