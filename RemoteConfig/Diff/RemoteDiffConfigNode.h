#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <string>

namespace Halvern::WebConfigurator::Configuration {

// Which patch is in force. The server writes it into every patch that it sends.
struct RemoteDiffConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "diffInfo";

    std::string experimentUuid; // Empty for the patch of a whole group of players.
    std::string experimentDiffShortId;
    std::string diffUuid;
    std::string groupName;
};

} // namespace Halvern::WebConfigurator::Configuration
