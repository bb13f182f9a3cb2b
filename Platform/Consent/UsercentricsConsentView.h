#pragma once

#include "Core/Services/Interfaces/IConsentView.h"
#include "Platform/Consent/UsercentricsNativeProxyWrapper.h"

#include <memory>
#include <optional>

namespace Halvern::Privacy::Usercentrics {

// Asks for legal consent through the consent manager, one request at a time.
class UsercentricsConsentView final : public IConsentView, public Engine::TaskOwner {
public:
    ConsentType SupportedConsentTypes() const override { return ConsentType::Legal; }
    Engine::Task<ConsentViewResult> Show() override;
    Engine::Task<ConsentViewResult> ShowLegalConsentManagement() override;
    // Starts the manager anew with its other set of rules.
    void ReinitializeConsent();

private:
    using Request = void (UsercentricsNativeProxyWrapper::*)(UsercentricsNativeProxyWrapper::Callback);
    Engine::Task<ConsentViewResult> Ask(Request request, const char* screen);
    UsercentricsNativeProxyWrapper& NativeProxy();

    std::unique_ptr<UsercentricsNativeProxyWrapper> nativeProxy; // Made when it is first needed.
    bool isBusy = false;
};

} // namespace Halvern::Privacy::Usercentrics
