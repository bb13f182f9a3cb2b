#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdUnitProvider.h"
#include "Engine/Base/Task.h"

#include <cstdint>
#include <string>

namespace Halvern::Advertisements {

class AdvertisementsExtensions {
public:
    // Has a provider load an advertisement, and tells whether it is ready: at once when it was, otherwise as soon as it
    // reports so or gives up, when the time is over, or on a cancellation. -1 milliseconds are as long as it takes.
    // The provider must live as long as the wait. False for none.
    static Engine::Task<bool> PrepareOrTimeout(IAdUnitProviderBase* provider, std::string placement,
        std::int64_t timeoutMs, Engine::Cancellation cancellation = {});
    // Within the time that the configuration gives.
    static Engine::Task<bool> PrepareOrTimeout(
        IAdUnitProviderBase* provider, std::string placement, Engine::Cancellation cancellation = {});
    // The provider itself when it became ready, otherwise none.
    static Engine::Task<IAdUnitProviderBase*> PrepareAsync(
        IAdUnitProviderBase* provider, std::string placement, Engine::Cancellation cancellation = {});

    static std::string TimeSinceStartup(); // "(Realtime=12.34s)".
};

} // namespace Halvern::Advertisements
