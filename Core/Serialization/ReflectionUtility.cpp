#include "Core/Serialization/ReflectionUtility.h"

#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"

#include <stdexcept>

#include <algorithm>

namespace Halvern::Utility {

const Engine::Type* ReflectionUtility::GetTypeIncludingFormerNames(std::string_view name)
{
    const Engine::Type* type = Engine::Types::Registry().FindIncludingFormerNames(name);
    if (!type && name.ends_with("]]"))
        Exceptions::Throw(std::invalid_argument(Format("Invalid type name exception for type '{0}'. Generic types "
                                                       "names are required to have assembly name specified",
            name)));
    return type;
}

std::vector<const Engine::Type*> ReflectionUtility::GetInheritingTypes(
    const Engine::Type& baseType, const Choice& choice)
{
    std::vector<const Engine::Type*> found = GetAllTypes();
    std::erase_if(found, [&](const Engine::Type* type) {
        const auto derivesFrom = [type](const Engine::Type* other) { return type->Is(*other); };
        return !type->Is(baseType) || (type == &baseType && !choice.includeBaseType)
            || (type->IsAbstract() && !choice.includeAbstract) || (type->IsInterface() && !choice.includeInterfaces)
            || (!choice.module.empty() && type->Module() != choice.module)
            || std::ranges::any_of(choice.excludingDerivingFrom, derivesFrom);
    });
    return found;
}

void ReflectionUtility::AddFormerTypeName(std::string_view currentName, std::string_view formerName)
{
    if (!Engine::Types::Registry().AddFormerName(std::string(formerName), std::string(currentName)))
        Log::ErrorFormat("The former type name '{0}' cannot stand for '{1}'.", formerName, currentName);
}

} // namespace Halvern::Utility
