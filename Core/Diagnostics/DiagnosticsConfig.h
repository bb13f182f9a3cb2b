#pragma once

#include "Core/Configuration/ConfigNode.h"

namespace Halvern {

// For tools. Exceptions reads the same value from the tree, before any node exists.
struct DiagnosticsConfig final : ConfigNode {
    static constexpr const char* ConfigKey = "diagnostics";

    bool throwExceptions = true;
};

} // namespace Halvern
