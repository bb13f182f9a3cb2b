#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <string>
#include <vector>

namespace Halvern::Metadata {

struct LocalizedPrivacyPolicyUrls {
    std::string isoLanguageCode; // Two letters.
    std::string privacyPolicyUrl;
    std::string termsOfServiceUrl;
};

struct ApplicationMetadataConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "core_applicationMetadata";

    std::string termsOfServiceUrl; // For languages without their own.
    std::string privacyPolicyUrl;
    std::vector<LocalizedPrivacyPolicyUrls> localizedUrls;
    std::string appStoreId; // Of the application in the store of an iPhone.
};

} // namespace Halvern::Metadata
