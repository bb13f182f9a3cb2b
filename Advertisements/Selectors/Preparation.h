#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdUnitProvider.h"
#include "Engine/Base/Task.h"

#include <vector>

namespace Halvern::Advertisements::Selectors {

// One of several providers that load side by side.
struct Preparation {
    IAdUnitProviderBase* provider;
    Engine::Task<bool> isReady;
};

// Ends with the first of them, however that one ended.
inline Engine::Task<> FirstDone(const std::vector<Preparation>& preparations)
{
    const Engine::TaskSource<> first;
    for (const Preparation& preparation : preparations)
        preparation.isReady.Then([first] { first.Complete(); });
    return first.Awaited();
}

} // namespace Halvern::Advertisements::Selectors
