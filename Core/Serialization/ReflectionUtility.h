#pragma once

#include "Engine/Types/Types.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Halvern::Utility {

// Finds and makes described types by name. A name may carry its module ("Halvern.Data.DataService, Data") and be one
// that the type had before.
class ReflectionUtility {
public:
    // None when no type has this name now.
    static const Engine::Type* GetType(std::string_view name) { return Engine::Types::Registry().Find(name); }
    // None when no type has or had this name.
    static const Engine::Type* GetTypeIncludingFormerNames(std::string_view name);

    // None for an unknown type, one that cannot be made without arguments, or one that is no T.
    template<class T>
    static std::unique_ptr<T> CreateInstance(const Engine::Type* type)
    {
        if (!type || !type->CanCreate() || !type->Is(Engine::TypeOf<T>()))
            return nullptr;
        return std::unique_ptr<T>(static_cast<T*>(type->Cast(type->Create(), Engine::TypeOf<T>())));
    }
    template<class T>
    static std::unique_ptr<T> CreateInstance(std::string_view typeName)
    {
        return CreateInstance<T>(GetTypeIncludingFormerNames(typeName));
    }

    // The concrete types that derive from T or implement it, in order of registration.
    template<class T>
    static std::vector<const Engine::Type*> GetInheritingTypes(bool includeAbstract = false)
    {
        return Engine::Types::Registry().Deriving(Engine::TypeOf<T>(), includeAbstract);
    }
    struct Choice {
        bool includeAbstract = false;
        bool includeInterfaces = false; // They are abstract too.
        bool includeBaseType = false;
        std::string module; // Empty: of all modules.
        std::vector<const Engine::Type*> excludingDerivingFrom;
    };
    static std::vector<const Engine::Type*> GetInheritingTypes(const Engine::Type& baseType, const Choice& choice);
    static const std::vector<const Engine::Type*>& GetAllTypes() { return Engine::Types::Registry().All(); }

    // The same pair again does nothing. A former name that stands for another type already keeps its meaning, and an
    // error is logged.
    static void AddFormerTypeName(std::string_view currentName, std::string_view formerName);
};

} // namespace Halvern::Utility
