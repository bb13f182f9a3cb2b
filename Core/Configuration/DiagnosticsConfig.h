#pragma once

#include "Core/Configuration/ConfigNode.h"

namespace Halvern {

class PropertyTree;

struct DiagnosticsConfig final : ConfigNode {
    static constexpr const char* ConfigKey = "diagnostics";

    bool throwExceptions = true;

    // Exceptions are thrown or not as the value in this part of the configuration says, from now on and before any node
    // exists; without that part, they are.
    static void Follow(PropertyTree* tree);
    static void Unfollow(); // They are not thrown any more.
};

} // namespace Halvern
