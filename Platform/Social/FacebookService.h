#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/Consent.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Engine/Bridge/Bridge.h"
#include "Platform/Social/FacebookConfigNode.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::Social {

// Starts the social network's plug-in once it is known whether the user allows the advertising identifier, and tells it
// what the user allows.
class FacebookService final : public CoreService<IFacebookService> {
public:
    static constexpr const char* UsercentricsServiceId = "ocv9HNX_g"; // At the consent manager.
    // Of the plug-in. Tables go to it and results come from it as JSON.
    static constexpr const char* SdkClassName = "FB";

    Engine::Event<>& SdkInitialized() override { return sdkInitialized; }
    Engine::Event<>& ViewWillShow() override { return viewWillShow; }
    Engine::Event<>& ViewClosed() override { return viewClosed; }
    bool IsSdkInitialized() const override;
    bool IsLoggedIn() const override;
    void InitializeSdk() override;

    void FacebookLogin(const std::vector<std::string>& permissions, std::function<void(const LoginResult&)> callback,
        Permission kind) override;
    void FacebookLogout() override;

    void LogEvent(const std::string& logEventName) override;
    void LogEvent(
        const std::string& logEventName, std::optional<float> valueToSum, const EventParameters& parameters) override;
    void LogLevelEvent(int level) override;
    void LogCompletedTutorial(const std::string& contentId, bool success) override;
    void LogSpentCreditsEvent(const std::string& contentId, const std::string& contentType, float totalValue) override;

    void GraphApiCall(const std::string& query, HttpMethod method, std::function<void(const GraphApiResult&)> callback,
        const FormData& formData) override;
    void ShareLink(const std::string& link, std::function<void(const ShareResult&)> callback) override;
    void Invite(const std::string& message, std::function<void(const InviteResult&)> callback) override;

private:
    struct FbEvent {
        std::string eventName;
        EventParameters parameters;
        std::optional<float> eventValue;
    };

    void Initialize() override;
    void Deinitialize() override;
    static bool HasAdvertisingIdConsents();
    void OnConsentChanged(Privacy::ConsentType type);
    void OnInitComplete();
    void OnHideVantor(bool isVantorHidden);
    static void SetLegalConsent();
    static void SetAdvertisingIdConsent();

    // Warns in the name of the operation when it is not.
    bool IsReadyFor(const char* operation) const;
    void SendOrQueue(const char* operation, FbEvent event);
    static void Send(const FbEvent& event);

    std::shared_ptr<FacebookConfigNode> configNode;
    bool initStarted = false; // Stays after a failure: there is no second try.
    bool isComplete = false;  // The network has answered a start.
    std::vector<FbEvent> eventsQueue;
    Engine::Subscriptions subscriptions;
    Engine::Event<> sdkInitialized;
    Engine::Event<> viewWillShow;
    Engine::Event<> viewClosed;
};

} // namespace Halvern::Social
