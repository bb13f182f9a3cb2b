/*
 * Declares the Android implementation of IFirebase, which holds the consent, the app instance id
 * and the subscriptions that keep the consent up to date. It derives from Tracked so that a
 * callback from the plug-in can find out whether the object still exists.
 */
#pragma once

#include "Core/Services/Interfaces/Consent.h"
#include "Engine/Base/Ref.h"
#include "RemoteConfig/Analytics/IFirebase.h"

#include <string>

namespace Halvern::Firebase {

// Speaks to the phone's plug-in, and tells it what the user has allowed.
class AndroidFirebase final : public IFirebase, public Engine::Tracked {
public:
    static constexpr const char* FirebaseAnalyticsJavaClass = "com.thornlake.sdk.firebase.core.Analytics";
    static constexpr const char* VantorProxyListener = "com.thornlake.sdk.firebase.core.VantorProxyListener";
    // What the consent manager calls the two kinds of data that go there.
    static constexpr const char* UsercentricsID = "87kOzksuF78P-Z";
    // Decides the allow_personalized_ads property alone, whereas UsercentricsID decides
    // HasConsent.
    static constexpr const char* GoogleAnalyticsUsercentricsID = "TxvAsQ-mvunhHh";

    bool HasConsent() const override { return hasConsent; }
    Engine::Event<bool>& HasConsentChanged() override { return hasConsentChanged; }

    void LogEvent(const std::string& eventName, const EventParameters& parameters) override;
    void LogEventOnce(const std::string& eventName) override;
    void SetConsent(bool value) override;
    void SetUserId(const std::string& userId) override;
    void SetUserPropertyString(const std::string& name, const std::optional<std::string>& propertyString) override;
    void SetSessionTimeoutDuration(std::int64_t seconds) override;
    // Empty until the plug-in has answered the request made in Initialize, so callers must be
    // prepared for an empty id.
    std::string AppInstanceId() const override { return appInstanceId; }
    void SetAppInstanceId(const std::string& value) override { appInstanceId = value; }

    bool IsInitialized() const override { return isInitialized; }
    void Initialize() override;
    void Deinitialize() override;

private:
    static Privacy::ConsentStatus ConsentStatusOf(const char* serviceId);
    void FollowConsents();
    void UpdateConsents();

    bool isInitialized = false;
    // False until a consent status or a caller of SetConsent says otherwise.
    bool hasConsent = false;
    std::string appInstanceId;
    Engine::Event<bool> hasConsentChanged;
    // Runs FollowConsents once when the core becomes ready, and is ended there. It stays unused if
    // the core was ready before Initialize.
    Engine::Subscription coreInitialized;
    Engine::Subscription consentChanged;
};

} // namespace Halvern::Firebase
