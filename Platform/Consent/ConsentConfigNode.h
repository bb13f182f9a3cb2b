#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Core/Services/Interfaces/Consent.h"

#include <string>
#include <vector>

namespace Halvern::Privacy {

struct ConsentTypeViewConfiguration {
    ConsentType consentType = ConsentType::None;
    std::string consentViewTypeName; // An IConsentView; empty when nobody asks for this type.
    bool askForConsentAutomatically = false;
};

// Who asks for which consent.
struct ConsentConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "consent";

    std::vector<ConsentTypeViewConfiguration> consentTypeViewConfigurations;
};

} // namespace Halvern::Privacy
