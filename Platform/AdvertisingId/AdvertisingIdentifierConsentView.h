#pragma once

#include "Core/Services/Interfaces/IConsentView.h"

namespace Halvern::Privacy {

// Knows from the platform whether the user allows the advertising identifier; shows nothing.
class AdvertisingIdentifierConsentView final : public IConsentView, public Engine::TaskOwner {
public:
    static constexpr bool SupportsConsentManagement = false;

    ConsentType SupportedConsentTypes() const override { return ConsentType::AdvertisingIdentifier; }
    Engine::Task<ConsentViewResult> Show() override;
    // Fails with std::logic_error.
    Engine::Task<ConsentViewResult> ShowLegalConsentManagement() override;
};

} // namespace Halvern::Privacy
