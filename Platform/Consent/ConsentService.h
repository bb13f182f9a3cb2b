#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Platform/Consent/ConsentConfigNode.h"

#include <memory>
#include <set>
#include <string>
#include <vector>

namespace Engine {
class Type;
}

namespace Halvern::Privacy {

// Runs the consent views that the configuration names, one after another, and keeps what they report.
class ConsentService final : public CoreService<IConsentService>, public Engine::TaskOwner {
public:
    Engine::Event<ConsentType>& ConsentChanged() override { return consentChanged; }
    Engine::Event<ConsentType, const std::string&, ConsentStatus>& ConsentStatusChanged() override
    {
        return consentStatusChanged;
    }
    Engine::Event<const std::string&>& AskForConsentFailed() override { return askForConsentFailed; }

    std::vector<Consent> GetConsents(ConsentType consentType) override;
    ConsentStatus GetConsentStatus(const std::string& serviceId) const override;
    bool DidAskForConsent(ConsentType consentType) const override;
    Engine::Task<ConsentViewResult> AskForConsentAsync(ConsentType consentType) override;
    Engine::Task<ConsentViewResult> OpenConsentManagementAsync() override;

private:
    struct ConsentViewInfo {
        const Engine::Type* type = nullptr;
        ConsentType consentTypes = ConsentType::None; // Of all entries that name the view.
    };

    void Initialize() override;
    void Deinitialize() override;
    void CreateConsentViewInfos();
    void AskForConsentAutomatically();
    ConsentStatus AdvertisingIdentifierStatus() const;
    ConsentViewResult Fail(const std::string& error);
    void ApplyConsentChange(const std::vector<Consent>& changed);

    std::shared_ptr<ConsentConfigNode> configNode;
    std::vector<ConsentViewInfo> consentViewInfos; // In the order in which they ask.
    ConsentType supportedConsentTypes = ConsentType::None;
    std::set<ConsentType> askedTypes; // A view that failed counts for its types together.
    std::vector<Consent> consents;    // The last of each service identifier, in the order of the first ones.

    Engine::Event<ConsentType> consentChanged;
    Engine::Event<ConsentType, const std::string&, ConsentStatus> consentStatusChanged;
    Engine::Event<const std::string&> askForConsentFailed;
};

} // namespace Halvern::Privacy
