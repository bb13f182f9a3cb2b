#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdUnitProvider.h"
#include "Engine/Base/Task.h"

#include <string>
#include <vector>

namespace Engine {
class Type;
}

namespace Halvern::Advertisements {

using AdProviders = std::vector<IAdUnitProviderBase*>;

// Chooses which provider serves the next advertisement. Each ad unit has its own one, of the class that the
// configuration names.
class ISelector {
public:
    virtual ~ISelector() = default;

    // Which unit it is for, by its result interface. Called once, before all else.
    virtual void PrepareAdUnit(const Engine::Type& /*resultType*/) { }

    // One of these providers, or none. Immediate: an advertisement is wanted now, so there is no time to load one.
    virtual Engine::Task<IAdUnitProviderBase*> SelectProvider(
        AdProviders providers, std::string placement, bool immediate, Engine::Cancellation cancellation) = 0;
    // Told of every show of the unit, however it ended.
    virtual void OnFinished(const IAdResult& result) = 0;
};

} // namespace Halvern::Advertisements
