#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <string>

namespace Halvern {

struct ActivityConfig final : ConfigNode {
    static constexpr const char* ConfigKey = "activityConfig";

    std::string activityStateKey = "activity"; // For a state service, which this program does not have.
};

} // namespace Halvern
