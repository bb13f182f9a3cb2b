#pragma once

#include "Core/Services/ICoreService.h"

#include <string>

namespace Halvern::Metadata {

// How stores know the application, and the addresses of its legal texts in the language of the device. An address that
// is not configured is empty.
class IApplicationMetadataService : public ICoreService {
public:
    virtual std::string StoreApplicationIdentifier() const = 0;
    virtual std::string GetPrivacyPolicyUrl(bool shouldGetMobileView = false) const = 0;
    virtual std::string GetTermsOfServiceUrl(bool shouldGetMobileView = false) const = 0;
};

} // namespace Halvern::Metadata
