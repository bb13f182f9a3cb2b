#pragma once

#include "Core/Trees/SmartProperty.h"

#include <string>
#include <utility>

namespace Halvern {

// The kind of value that a text stands for in JSON. Objects and arrays are trees, never properties.
enum class JsonObjectType { String, Object, Number, Boolean, Array, Null };

// A leaf of a PropertyTree: its exact text, and how it stood in JSON.
class JsonProperty final : public SmartProperty<std::string> {
public:
    JsonProperty() = default;
    explicit JsonProperty(std::string value, JsonObjectType type = JsonObjectType::String)
        : SmartProperty(std::move(value))
        , objectType(type)
    {
    }
    ~JsonProperty() override; // Not here: whoever includes this would compile all virtual functions again.

    JsonObjectType ObjectType() const { return objectType; }
    void SetObjectType(JsonObjectType type) { objectType = type; }
    // A bare null, not the text "null".
    bool IsNull() const { return objectType == JsonObjectType::Null && Value() == "null"; }
    // Must it stand in quotes? Also true for a number whose text has become something else.
    bool EnquoteValue() const;

private:
    JsonObjectType objectType = JsonObjectType::String;
};

} // namespace Halvern
