#pragma once

#include "Core/Services/Interfaces/EventParameters.h"
#include "Core/Services/Interfaces/IConsentConsumer.h"

#include <cstdint>
#include <optional>
#include <string>

namespace Halvern::Firebase {

// What the analytics service has of a platform.
class IFirebase : public Privacy::IConsentConsumer {
public:
    virtual void LogEvent(const std::string& eventName, const EventParameters& parameters) = 0;
    virtual void LogEventOnce(const std::string& eventName) = 0;
    virtual void SetConsent(bool hasConsent) = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetUserPropertyString(const std::string& name, const std::optional<std::string>& propertyString) = 0;
    virtual void SetSessionTimeoutDuration(std::int64_t seconds) = 0;
    virtual std::string AppInstanceId() const = 0;
    virtual void SetAppInstanceId(const std::string& appInstanceId) = 0;

    virtual bool IsInitialized() const = 0;
    virtual void Initialize() = 0; // Does nothing while it is initialized.
    virtual void Deinitialize() = 0;
};

// The platform's one, shared with whoever needs analytics before the services start.
class FirebaseWrapper {
public:
    static IFirebase& Firebase();
};

} // namespace Halvern::Firebase
