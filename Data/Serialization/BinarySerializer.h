#pragma once

#include "Engine/Types/TypeOf.h"

#include <stdexcept>
#include <string>
#include <string_view>

namespace Halvern::Serialization {

struct BinaryFormatException : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Described objects as compact bytes that outlive changes of their classes: members are found by name, types by their
// former names too. Any thread, as long as the objects are left alone meanwhile.
class BinarySerializer {
public:
    // Throws std::logic_error for what cannot be written: a type that is not described, objects nested too deeply.
    static std::string Serialize(const Engine::Type& type, const void* value);
    template<class T>
    static std::string Serialize(const T& value)
    {
        return Serialize(Engine::TypeOf<T>(), &value);
    }

    // The value must be as its class makes it; members that the bytes lack, or hold as none, stay so. Throws
    // BinaryFormatException for anything but a whole value of this type; the value is then partly filled.
    static void Deserialize(const Engine::Type& type, void* value, std::string_view bytes);
    template<class T>
    static T Deserialize(std::string_view bytes)
    {
        T value{};
        Deserialize(Engine::TypeOf<T>(), &value, bytes);
        return value;
    }
};

} // namespace Halvern::Serialization
