#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/Consent.h"
#include "Engine/Base/Task.h"

#include <string>

namespace Halvern::Privacy {

struct AdvertisingIdInfo {
    bool IsSupported = false; // The platform has answered.
    std::string Id;           // May be empty.
    Privacy::ConsentStatus ConsentStatus = Privacy::ConsentStatus::Unknown;
    std::string ErrorMessage;
};

// By which advertisers recognise the device, and whether the user allows that. Main thread only.
class IAdvertisingIdService : public ICoreService {
public:
    virtual Engine::Event<ConsentStatus>& ConsentStatusChanged() = 0;
    // Asks the platform each time; requests made before its answer share it. Throws when there is none.
    virtual Engine::Task<AdvertisingIdInfo> GetAdvertisingIdInfoAsync() = 0;
    // Of the last answer; asks nobody. Unavailable when the platform has never given one.
    virtual ConsentStatus GetCachedConsentStatus() const = 0;
};

} // namespace Halvern::Privacy
