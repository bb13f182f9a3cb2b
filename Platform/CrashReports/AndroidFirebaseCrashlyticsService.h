#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IFirebaseCrashlyticsService.h"

namespace Halvern::Firebase {

// Hands everything to the phone's plug-in, which collects crashes only as far as the user has allowed it.
class AndroidFirebaseCrashlyticsService final : public CoreService<IFirebaseCrashlyticsService> {
public:
    static constexpr const char* UsercentricsID = "87kOzksuF78P-Z"; // At the consent manager.
    static constexpr const char* FirebaseCrashlyticsJavaClass = "com.thornlake.sdk.firebase.FCrashlytics";

    void SetCustomKey(const std::string& key, const std::string& value) override;
    void SetCustomKey(const std::string& key, int value) override;
    void SetCustomKey(const std::string& key, float value) override;
    void SetCustomKey(const std::string& key, bool value) override;
    void LogMessage(const std::string& message) override;
    void SetUserId(const std::string& identifier) override;
    void LogException(const std::exception& exception) override;
    void LogException(const std::string& exceptionMessage) override;
    void SetCrashlyticsCollectionEnabled(bool enabled) override;

private:
    void Initialize() override;
    void Deinitialize() override;
    void FollowConsent(const Privacy::IConsentService& consents); // Where it is known.

    Engine::Subscription consentChanges;
};

} // namespace Halvern::Firebase
