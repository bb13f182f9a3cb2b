#pragma once

#include "Data/Serialization/SerializationFormat.h"
#include "Engine/Types/TypeOf.h"

#include <string>
#include <string_view>

namespace Halvern::Data {

// Turns records into texts and back. Configurations name the implementation. Any thread.
class IDataSerializer {
public:
    virtual ~IDataSerializer() = default;

    virtual Data::SerializationFormat SerializationFormat() const = 0;
    // Throws for what cannot be written.
    virtual std::string Serialize(const Engine::Type& type, const void* value) const = 0;
    // Into a value as its class makes it. Throws for a damaged text; the value is then partly filled.
    virtual void Deserialize(const Engine::Type& type, void* value, std::string_view text) const = 0;

    template<class T>
    std::string Serialize(const T& value) const
    {
        return Serialize(Engine::TypeOf<T>(), &value);
    }
    template<class T>
    T Deserialize(std::string_view text) const
    {
        T value{};
        Deserialize(Engine::TypeOf<T>(), &value, text);
        return value;
    }
};

} // namespace Halvern::Data
