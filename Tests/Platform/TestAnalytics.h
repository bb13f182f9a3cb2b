/*
 * Provides an analytics service that always has consent and notes the names of the events logged
 * through it. Describe registers the interface and then the class, and has to run before the
 * services start; PlatformRun calls it in its constructor.
 */
#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"

// Some of the platform's services start only beside an analytics service.
class TestAnalytics final : public Halvern::CoreService<Halvern::Firebase::IFirebaseService> {
public:
    static void Describe()
    {
        using Halvern::Firebase::IFirebaseService;
        Engine::Types::Registry()
            .Add<IFirebaseService>("Halvern.Firebase.IFirebaseService")
            .Base<Halvern::ICoreService>()
            .Interface()
            .With(Halvern::ServiceIdentifyingType());
        Engine::Types::Registry().Add<TestAnalytics>("Tests.Analytics").Base<IFirebaseService>();
    }

    bool HasConsent() const override { return true; }
    Engine::Event<bool>& HasConsentChanged() override { return hasConsentChanged; }
    void LogEvent(const std::string& eventName, const Halvern::EventParameters&) override
    {
        // Keeps the name alone; the parameters are dropped and cannot be checked.
        events.push_back(eventName);
    }
    void LogEventOnce(const std::string&) override { }
    void SetConsent(bool) override { }
    void SetUserId(const std::string&) override { }
    void SetUserPropertyString(const std::string&, const std::optional<std::string>&) override { }
    std::string AppInstanceId() const override { return "instance"; }
    void SetAppInstanceId(const std::string&) override { }

    // Nothing here empties the list, so it holds the events since this object was made.
    std::vector<std::string> events;

private:
    void Initialize() override { }
    void Deinitialize() override { }

    // Never raised by this class, so subscribers hear nothing unless a test raises it.
    Engine::Event<bool> hasConsentChanged;
};
