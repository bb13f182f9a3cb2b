#include "Core/Serialization/ReflectionUtility.h"

#include "Core/Logging/Exceptions.h"
#include "Core/Logging/Log.h"

#include <stdexcept>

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

void ReflectionUtility::AddFormerTypeName(std::string_view currentName, std::string_view formerName)
{
    if (!Engine::Types::Registry().AddFormerName(std::string(formerName), std::string(currentName)))
        Log::ErrorFormat("The former type name '{0}' cannot stand for '{1}'.", formerName, currentName);
}

} // namespace Halvern::Utility
