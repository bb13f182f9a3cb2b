#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/EventParameters.h"
#include "Core/Services/Interfaces/IConsentConsumer.h"

#include <optional>
#include <string>

namespace Halvern::Firebase {

// What the service below has of the platform's side.
class IAnalytics : public Privacy::IConsentConsumer {
public:
    // Sent whatever the user has allowed: the platform's side knows the consent and keeps to it.
    virtual void LogEvent(const std::string& eventName, const EventParameters& parameters = {}) = 0;
    // Once in the life of this installation.
    virtual void LogEventOnce(const std::string& eventName) = 0;

    virtual void SetConsent(bool hasConsent) = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    // None clears the property. Only the first 36 characters of a longer value are sent.
    virtual void SetUserPropertyString(const std::string& name, const std::optional<std::string>& propertyString) = 0;

    // By which the analytics' side knows this installation; empty until it has told.
    virtual std::string AppInstanceId() const = 0;
    virtual void SetAppInstanceId(const std::string& appInstanceId) = 0;
};

// Analytics: events and properties of the user. Main thread only.
//
//     analytics->LogEvent("mission_won", {{"number", 3}, {"place", "quarry"}});
class IFirebaseService : public ICoreService, public IAnalytics { };

} // namespace Halvern::Firebase
