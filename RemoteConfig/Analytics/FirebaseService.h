/*
 * Offers Firebase to the game as a core service and forwards its calls to the platform's
 * implementation. Consent, initialization and the app instance id are kept there, not here, so the
 * two cannot disagree. User properties are the exception to plain forwarding: they are checked for
 * length first.
 */
#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "RemoteConfig/Analytics/IFirebase.h"

namespace Halvern::Firebase {

class FirebaseService final : public CoreService<IFirebaseService> {
public:
    // Measured with TextUtility::Length, so compare lengths with that function and not with the
    // byte size of the string.
    static constexpr int UserPropertyValueMaxLength = 36;

    bool HasConsent() const override { return firebase.HasConsent(); }
    Engine::Event<bool>& HasConsentChanged() override { return firebase.HasConsentChanged(); }

    void LogEvent(const std::string& eventName, const EventParameters& parameters = {}) override
    {
        firebase.LogEvent(eventName, parameters);
    }
    void LogEventOnce(const std::string& eventName) override { firebase.LogEventOnce(eventName); }
    void SetConsent(bool hasConsent) override { firebase.SetConsent(hasConsent); }
    void SetUserId(const std::string& userId) override { firebase.SetUserId(userId); }
    void SetUserPropertyString(const std::string& name, const std::optional<std::string>& propertyString) override;
    std::string AppInstanceId() const override { return firebase.AppInstanceId(); }
    void SetAppInstanceId(const std::string& appInstanceId) override { firebase.SetAppInstanceId(appInstanceId); }

    // After so long in the background, a return counts as a new visit.
    void SetSessionTimeoutDuration(std::int64_t seconds) { firebase.SetSessionTimeoutDuration(seconds); }

private:
    // Private here, so code that holds a FirebaseService cannot start or stop the implementation
    // directly; the calls come through the base class.
    void Initialize() override { firebase.Initialize(); }
    void Deinitialize() override { firebase.Deinitialize(); }

    // Bound when the service is constructed, so the platform's implementation must be available by
    // then and must outlive the service, which does not own it.
    IFirebase& firebase = FirebaseWrapper::Firebase();
};

} // namespace Halvern::Firebase
