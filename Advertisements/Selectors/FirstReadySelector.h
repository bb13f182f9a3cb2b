#pragma once

#include "Core/Services/Interfaces/Advertisements/ISelector.h"

namespace Halvern::Advertisements::Selectors {

// The first provider that is ready, otherwise the first to become so. All of these wait for a provider even when an
// advertisement is wanted at once.
class FirstReadySelector : public ISelector, public Engine::TaskOwner {
public:
    Engine::Task<IAdUnitProviderBase*> SelectProvider(
        AdProviders providers, std::string placement, bool immediate, Engine::Cancellation cancellation) override;
    void OnFinished(const IAdResult& /*result*/) override { }
};

// Cross-promotion if it has something, otherwise as above.
class CrossPromoFirstSelector final : public FirstReadySelector {
public:
    Engine::Task<IAdUnitProviderBase*> SelectProvider(
        AdProviders providers, std::string placement, bool immediate, Engine::Cancellation cancellation) override;
};

// Cross-promotion only if the other has nothing.
class CrossPromoLastSelector final : public FirstReadySelector {
public:
    Engine::Task<IAdUnitProviderBase*> SelectProvider(
        AdProviders providers, std::string placement, bool immediate, Engine::Cancellation cancellation) override;
};

} // namespace Halvern::Advertisements::Selectors
