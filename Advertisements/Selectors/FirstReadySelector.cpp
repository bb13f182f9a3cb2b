/*
 * Chooses a provider by readiness, with or without a preference for cross-promotion.
 * FirstReadySelector takes one that is ready now, or else prepares all of them at once and takes
 * the first that succeeds. The two cross-promotion selectors first wait for single providers in
 * their own order, and then hand the whole list to the FirstReadySelector method they inherit.
 */
#include "Advertisements/Selectors/FirstReadySelector.h"

#include "Advertisements/Selectors/Preparation.h"
#include "Core/Advertisements/AdvertisementsExtensions.h"
#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern::Advertisements {
namespace Selectors {
namespace {

// Gives the first provider in list order whose kind matches the flag, or null if there is none.
IAdUnitProviderBase* FindFirst(const AdProviders& providers, bool isCrossPromo)
{
    const auto found = std::ranges::find_if(providers, [isCrossPromo](IAdUnitProviderBase* provider) {
        return (dynamic_cast<ICrossPromoProvider*>(provider) != nullptr) == isCrossPromo;
    });
    return found == providers.end() ? nullptr : *found;
}

} // namespace

Engine::Task<IAdUnitProviderBase*> FirstReadySelector::SelectProvider(
    AdProviders providers, std::string placement, bool /*immediate*/, Engine::Cancellation cancellation)
{
    // The order of the list decides between several that are ready, and nothing is prepared then.
    for (IAdUnitProviderBase* provider : providers) {
        if (AdvertisementsExtensions::IsReady(provider))
            co_return provider;
    }
    // All preparations are started before the first wait, so they run side by side and a slow
    // provider does not hold up a quick one.
    std::vector<Preparation> preparations;
    for (IAdUnitProviderBase* provider : providers)
        preparations.push_back(
            {provider, AdvertisementsExtensions::PrepareOrTimeout(provider, placement, cancellation)});
    while (!preparations.empty()) {
        co_await FirstDone(preparations);
        // After FirstDone at least one is done, so the search finds something. If A, B and C are
        // preparing and B fails first, B is erased and the wait goes on for A and C; if C then
        // succeeds, it is returned without waiting for A.
        const auto done =
            std::ranges::find_if(preparations, [](const Preparation& one) { return one.isReady.IsDone(); });
        if (done->isReady.Result())
            co_return done->provider;
        preparations.erase(done);
    }
    co_return nullptr;
}

Engine::Task<IAdUnitProviderBase*> CrossPromoFirstSelector::SelectProvider(
    AdProviders providers, std::string placement, bool immediate, Engine::Cancellation cancellation)
{
    // Without a cross-promotion provider there is nothing to wait for, and the choice goes
    // straight to the general rule.
    if (IAdUnitProviderBase* crossPromo = FindFirst(providers, true)) {
        if (co_await AdvertisementsExtensions::PrepareOrTimeout(crossPromo, placement, cancellation))
            co_return crossPromo;
        Log::Info("[Advertisements:CrossPromoFirstSelector] CrossPromo provider was not ready, falling back.");
    }
    // The list is still complete, so cross-promotion gets another chance here beside the others.
    co_return co_await FirstReadySelector::SelectProvider(providers, placement, immediate, cancellation);
}

Engine::Task<IAdUnitProviderBase*> CrossPromoLastSelector::SelectProvider(
    AdProviders providers, std::string placement, bool immediate, Engine::Cancellation cancellation)
{
    IAdUnitProviderBase* other = FindFirst(providers, false);
    if (co_await AdvertisementsExtensions::PrepareOrTimeout(other, placement, cancellation))
        co_return other;
    Log::Info("[Advertisements:CrossPromoLastSelector] Mediation provider was not ready, falling back.");
    IAdUnitProviderBase* crossPromo = FindFirst(providers, true);
    if (co_await AdvertisementsExtensions::PrepareOrTimeout(crossPromo, placement, cancellation))
        co_return crossPromo;
    // Both kinds have failed once by now. This round asks them again, together with providers that
    // were not the first of their kind and so have had no turn yet.
    co_return co_await FirstReadySelector::SelectProvider(providers, placement, immediate, cancellation);
}

} // namespace Selectors

void DescribeSimpleSelectors(Engine::Types& types)
{
    using namespace Selectors;
    const std::string space = "Halvern.Advertisements.Selectors.";
    types.Add<FirstReadySelector>(space + "FirstReadySelector`1").Base<ISelector>();
    // Registered directly under ISelector, although the C++ class derives from FirstReadySelector.
    types.Add<CrossPromoFirstSelector>(space + "CrossPromoFirstSelector`1")
        .Base<ISelector>()
        .FormerlyKnownAs("Halvern.Advertisements.CrossPromoFirst`1");
    types.Add<CrossPromoLastSelector>(space + "CrossPromoLastSelector`1")
        .Base<ISelector>()
        .FormerlyKnownAs("Halvern.Advertisements.CrossPromoLast`1");
}

} // namespace Halvern::Advertisements
