#pragma once

#include "Core/Services/Interfaces/ILocalizationService.h"

namespace Halvern::Localization {

// The base of what shows a text in the active language. It may begin to follow before the framework is up, and goes on
// through its restarts.
class LanguageFollower : private ILanguageChangeObserver {
public:
    LanguageFollower() = default;
    LanguageFollower(const LanguageFollower&) = delete;
    LanguageFollower& operator=(const LanguageFollower&) = delete;
    ~LanguageFollower() override { UnregisterFromLanguageChanges(); }

    bool RegisteredInLocalizationService() const { return service != nullptr; }

protected:
    // False while no text can be had: FollowLanguage is called when the framework is up.
    bool RegisterToLanguageChanges();
    void UnregisterFromLanguageChanges();
    virtual void FollowLanguage() = 0;

private:
    void OnRegisteredToLanguageChanges() final { }
    void OnUnregisteredFromLanguageChanges() final { service = nullptr; }
    void OnLanguageChanged(const ILanguage&) final { FollowLanguage(); }

    ILocalizationService* service = nullptr;
    Engine::Subscription frameworkStarts;
};

// None before it has started and after it has stopped.
ILocalizationService* RunningLocalization();

} // namespace Halvern::Localization
