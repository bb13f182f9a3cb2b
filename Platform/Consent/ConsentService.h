#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Platform/Consent/ConsentConfigNode.h"

#include <memory>
#include <string>
#include <vector>

namespace Engine {
class Type;
}

namespace Halvern::Privacy {

class IConsentView;
enum class ConsentScreen { Question, Management };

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
    // An answer that came when nobody waited for it any more.
    void Accept(const std::vector<Consent>& changed);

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
    // What the view throws becomes its error.
    Engine::Task<ConsentViewResult> Ask(ConsentViewInfo info, ConsentScreen screen, ConsentType requested);
    ConsentType Store(const std::vector<Consent>& changed); // Gives the types of these.
    void CountAsAsked(ConsentType types, const std::string& error = {});
    void TellOfChange(ConsentType types);

    std::shared_ptr<ConsentConfigNode> configNode;
    std::vector<ConsentViewInfo> consentViewInfos; // In the order in which they ask.
    ConsentType supportedConsentTypes = ConsentType::None;
    ConsentType askedTypes = ConsentType::None;
    std::vector<Consent> consents; // The last of each service identifier, in the order of the first ones.

    Engine::Subscription advertisingIdChanges;
    Engine::Event<ConsentType> consentChanged;
    Engine::Event<ConsentType, const std::string&, ConsentStatus> consentStatusChanged;
    Engine::Event<const std::string&> askForConsentFailed;
};

} // namespace Halvern::Privacy
