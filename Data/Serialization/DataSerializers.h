/*
 * Declares the two implementations of IDataSerializer. Their overrides are private, so callers go
 * through the interface, which has the templates as well.
 */
#pragma once

#include "Data/Serialization/IDataSerializer.h"

namespace Halvern::Data::Serialization {

// Base64 of the binary format.
class BinaryDataSerializer final : public IDataSerializer {
    // The method hides the enum of the same name, so the return type needs its namespace; before a
    // :: functions are not considered.
    Data::SerializationFormat SerializationFormat() const override { return SerializationFormat::Binary; }
    std::string Serialize(const Engine::Type& type, const void* value) const override;
    void Deserialize(const Engine::Type& type, void* value, std::string_view text) const override;
};

class JsonDataSerializer final : public IDataSerializer {
    Data::SerializationFormat SerializationFormat() const override { return SerializationFormat::Json; }
    std::string Serialize(const Engine::Type& type, const void* value) const override;
    void Deserialize(const Engine::Type& type, void* value, std::string_view text) const override;
};

} // namespace Halvern::Data::Serialization
