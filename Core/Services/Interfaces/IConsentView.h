#pragma once

#include "Core/Services/Interfaces/Consent.h"
#include "Engine/Base/Task.h"

namespace Halvern::Privacy {

// A screen that asks for consents, or a source that knows them. The configuration names its type; each request gets a
// view of its own.
class IConsentView {
public:
    virtual ~IConsentView() = default;

    virtual ConsentType SupportedConsentTypes() const = 0;
    // The view decides whether anything is to be asked.
    virtual Engine::Task<ConsentViewResult> Show() = 0;
    // Where the user changes what was answered before.
    virtual Engine::Task<ConsentViewResult> ShowLegalConsentManagement() = 0;
};

} // namespace Halvern::Privacy
