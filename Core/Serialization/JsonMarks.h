#pragma once

#include "Engine/Types/Type.h"

#include <string>
#include <string_view>
#include <utility>

// Notes on described types and fields that say how they stand in JSON. Every described field is written, except those
// that are NotAuthored.
namespace Halvern {

// On a field: written although it is NotAuthored.
struct SerializeToJson : Engine::Mark { };

// On a field: neither written nor read.
struct DontSerializeToJson : Engine::Mark { };

// On a field: its name in JSON. Its own name is read too.
struct SerializeToJsonAs : Engine::Mark {
    explicit SerializeToJsonAs(std::string alias)
        : Alias(std::move(alias))
    {
    }
    std::string Alias;
};

// On a field or an enumeration: the name of the member in place of its number; other values of the field in quotes.
struct SerializeToJsonAsString : Engine::Mark { };

// On a field or a class: the object's class is written with it, as "core_InstanceType". Objects behind an abstract
// class or an interface always carry theirs.
struct EncodeInstanceTypeToJson : Engine::Mark { };

bool IsInJson(const Engine::Field& field);
// By name, then by alias; none when there is no such field.
const Engine::Type::InheritedField* FindJsonField(const Engine::Type& type, std::string_view key);

} // namespace Halvern
