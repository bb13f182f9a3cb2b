#pragma once

#include "Core/Services/ICoreService.h"
#include "Engine/Types/Type.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Halvern {

class PropertyTree;

// One service of the locator.
struct Service {
    const Engine::Type* type;            // The implementation.
    const Engine::Type* identifyingType; // What others know it by: an interface, or the implementation itself.
    std::unique_ptr<ICoreService> instance;

    std::string ToString() const { return type->FullName(); }
    bool IsRunning() const { return instance && instance->IsInitialized(); }
    bool IsKnownAs(const Engine::Type* wanted) const { return wanted == type || wanted == identifyingType; }
    template<class T>
    bool HasMark() const
    {
        return type->FindMark<T>() || identifyingType->FindMark<T>();
    }
};

// Finds among these types the services that shall run, in the order of their start and not yet created: for each
// standard interface the implementation that the configuration names or its default one, and all others. None, after an
// error is logged, when a required service is missing or doubled, or when services require each other.
std::optional<std::vector<Service>> ChooseServices(
    const std::vector<const Engine::Type*>& types, const PropertyTree& configuration);

} // namespace Halvern
