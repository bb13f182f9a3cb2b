#pragma once

#include "Engine/Types/Type.h"

#include <string>

namespace Engine {

struct JsonValue;

// On a component of which an object has one at most: scene files may write it as one member of the object.
struct ObjectShorthand : Mark {
    std::string key;
    std::string form; // What the value must be, for the report of a wrong one.
    bool (*read)(Component& component, const JsonValue& value) = nullptr;
};

} // namespace Engine
