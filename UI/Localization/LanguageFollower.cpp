/*
 * Registers an object as observer of the running localization service and tries again whenever the
 * framework has initialized. The service pointer is also the mark of being registered: once
 * unregistering has cleared it, the next start registers anew.
 */
#include "UI/Localization/LanguageFollower.h"

#include "Core/Services/Core.h"
#include "Engine/Objects/World.h"

namespace Halvern::Localization {

ILocalizationService* RunningLocalization()
{
    ILocalizationService* service = Core::Localization();
    return service && service->IsInitialized() ? service : nullptr;
}

bool LanguageFollower::RegisterToLanguageChanges()
{
    if (service)
        return true;
    service = RunningLocalization();
    if (service)
        Engine::World::Guard(
            nullptr, "the localization service", [this] { service->RegisterILanguageChangeObserver(*this); });
    if (!frameworkStarts) {
        frameworkStarts = Core::InitializationSucceeded().Subscribe([this] {
            if (!service && RegisterToLanguageChanges())
                FollowLanguage();
        });
    }
    // An initialized core without a running service gives true as well, so true does not prove
    // that service is set.
    return service || Core::IsInitialized();
}

void LanguageFollower::UnregisterFromLanguageChanges()
{
    frameworkStarts.End();
    if (service)
        Engine::World::Guard(
            nullptr, "the localization service", [this] { service->UnregisterILanguageChangeObserver(*this); });
}

} // namespace Halvern::Localization
