#pragma once

#include "Core/Text/TimeText.h"
#include "Engine/Types/TypeOf.h"

#include <cstdint>

// The bytes of a binary save, little-endian. A table of names and one of type names stand in front; each element then
// refers to them by index:
//
//     kind, name, type (none when it is the one that is expected there), [id], content
//
// An object that several pointers share is written once with an id, and then as references to it.
namespace Halvern::Serialization {

enum class Element : std::uint8_t {
    Collection = 1,
    ComplexObject = 2,
    Dictionary = 3,
    MultiArray = 4,
    Null = 5,
    SimpleObject = 6,
    SingleArray = 7,
    ComplexObjectWithId = 8,
    Reference = 9,
    CollectionWithId = 10,
    DictionaryWithId = 11,
    SingleArrayWithId = 12,
    MultiArrayWithId = 13,
};

// An object inside another counts as one deeper.
constexpr int DeepestElement = 64;

inline bool IsHolder(const Engine::Type& type)
{
    return type.Kind() == Engine::TypeKind::Pointer || type.Kind() == Engine::TypeKind::Optional;
}

// A pointer is written as the object behind it.
inline const Engine::Type& WithoutHolder(const Engine::Type& type)
{
    return IsHolder(type) ? WithoutHolder(type.Holder().heldType()) : type;
}

inline bool IsByteArray(const Engine::Type& type)
{
    return type.Kind() == Engine::TypeKind::Sequence && !type.Sequence().hasFixedLength
        && &type.Sequence().elementType() == &Engine::TypeOf<std::uint8_t>();
}

inline bool IsTimeSpan(const Engine::Type& type)
{
    return &type == &Engine::TypeOf<TimeSpan>();
}

inline bool IsTimePoint(const Engine::Type& type)
{
    return &type == &Engine::TypeOf<TimePoint>();
}

// A stored point in time counts from the start of the year 1.
constexpr std::uint64_t TicksBefore1970 = 621'355'968'000'000'000;

inline bool IsSimple(const Engine::Type& type)
{
    switch (type.Kind()) {
    case Engine::TypeKind::Bool:
    case Engine::TypeKind::Integer:
    case Engine::TypeKind::Float:
    case Engine::TypeKind::Character:
    case Engine::TypeKind::Text:
    case Engine::TypeKind::Enumeration:
        return true;
    default:
        return IsByteArray(type) || IsTimeSpan(type) || IsTimePoint(type);
    }
}

// Enumerations take four bytes, whatever they take in memory.
inline std::size_t StoredSize(const Engine::Type& type)
{
    return type.Kind() == Engine::TypeKind::Enumeration ? 4 : type.Value().size;
}

} // namespace Halvern::Serialization
