/*
 * Reads the advertising identifier's consent as one status, the first in the list, with Unknown
 * for an empty list.
 */
#pragma once

#include "Core/Services/Interfaces/IConsentService.h"

namespace Halvern::Privacy {

inline ConsentStatus AdvertisingIdStatusOf(IConsentService& service)
{
    const std::vector<Consent> consents = service.GetConsents(ConsentType::AdvertisingIdentifier);
    return consents.empty() ? ConsentStatus::Unknown : consents.front().Status;
}

} // namespace Halvern::Privacy
