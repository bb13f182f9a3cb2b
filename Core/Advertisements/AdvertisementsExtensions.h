#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdUnitProvider.h"
#include "Engine/Base/Task.h"
#include "Engine/Objects/World.h"

#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>

namespace Halvern::Advertisements {

class AdvertisementsExtensions {
public:
    // What a provider says of itself. None, and one that throws, is not ready, has no result and brings nothing: so the
    // others get their turn.
    template<class Question>
    static auto Ask(IAdUnitProviderBase* provider, Question question)
    {
        std::invoke_result_t<Question, IAdUnitProviderBase*> answer{};
        if (provider)
            Engine::World::Guard(
                nullptr, "a question to a provider", [&] { answer = std::invoke(question, provider); });
        return answer;
    }
    static bool IsReady(IAdUnitProviderBase* provider) { return Ask(provider, &IAdUnitProviderBase::IsReady); }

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
