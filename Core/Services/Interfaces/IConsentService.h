#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/Consent.h"
#include "Engine/Base/Task.h"

#include <string>
#include <vector>

namespace Halvern::Privacy {

// What the user has allowed: every service that sends data to a company asks here first. Nothing is kept for the next
// start, when the views report anew. Main thread only.
//
//     if (consents->DidAskForConsent(ConsentType::Legal) && consents->GetConsentStatus(id) == ConsentStatus::Granted)
class IConsentService : public ICoreService {
public:
    // Once for each type that was asked for, when the request is over, whatever came of it.
    virtual Engine::Event<ConsentType>& ConsentChanged() = 0;
    // With the identifier of the service, which is empty for the advertising identifier.
    virtual Engine::Event<ConsentType, const std::string&, ConsentStatus>& ConsentStatusChanged() = 0;
    virtual Engine::Event<const std::string&>& AskForConsentFailed() = 0;

    // Of a single type; a mask gives none. For the advertising identifier always exactly one.
    virtual std::vector<Consent> GetConsents(ConsentType consentType) = 0;
    virtual ConsentStatus GetConsentStatus(const std::string& serviceId) const = 0;
    // Of every type in the mask, whatever the answer was.
    virtual bool DidAskForConsent(ConsentType consentType) const = 0;

    virtual Engine::Task<ConsentViewResult> AskForConsentAsync(ConsentType consentType) = 0;
    // The screen on which the user changes legal consents; done when it closes.
    virtual Engine::Task<ConsentViewResult> OpenConsentManagementAsync() = 0;
};

} // namespace Halvern::Privacy
