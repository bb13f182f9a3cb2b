#pragma once

#include "Advertisements/Selectors/ParametersLoader.h"
#include "Core/Application/TimeTracker.h"
#include "Core/Services/Interfaces/Advertisements/ISelector.h"

#include <string>
#include <string_view>

namespace Halvern::Advertisements::Selectors {

// Three kinds of provider. A selection has one place for each, which the first one described takes.
ICrossPromoProvider* AsCrossPromo(IAdUnitProviderBase* provider);
IBiddingProvider* AsBidding(IAdUnitProviderBase* provider);
bool IsMediation(IAdUnitProviderBase* provider); // Any other.

// One choice of a pattern selector. It ends with a provider that is ready, if any gets so in time.
class Selection final : public Engine::TaskOwner {
public:
    // What the selector knows when it begins.
    struct Request {
        std::string logPrefix;
        AdProviders providers;
        std::string placement;
        bool immediate; // Nothing is prepared or waited for.
        Engine::Cancellation cancellation;
        bool hasMediationServed; // Mediation or bidding has, since the program started.
        Utility::TimeTracker timeTracker;
    };

    // The settings must live as long as this.
    Selection(Request request, ParametersLoader& parameters);

    // Each whose place another one has.
    void WarnOfProvidersWithoutAPlace() const;

    // Call it once. None when nobody can serve at all, or after a cancellation.
    Engine::Task<IAdUnitProviderBase*> SelectProvider();

    // Whose turn it was. Another provider serves the impression when this one was not ready.
    IAdUnitProviderBase* Candidate() const { return candidate; }
    SelectionReason Reason() const { return selectionReason; }

private:
    IAdUnitProviderBase* GetFromPattern(PatternEntryPlayer* player, SelectionReason reason);
    IAdUnitProviderBase* GetFromPatternEntry(PatternEntry entry) const;
    IAdUnitProviderBase* GetFallbackForMissingPatternEntry(const std::string& problem);
    Engine::Task<IAdUnitProviderBase*> ResolveEcpm();
    bool CheckEcpmThreshold(IAdUnitProviderBase* provider) const;

    Engine::Task<IAdUnitProviderBase*> EnsureProviderReadyOrUseFallback();
    Engine::Task<IAdUnitProviderBase*> GetFallbackProvider();
    Engine::Task<> WaitForFirstReady(AdProviders waitList);
    IAdUnitProviderBase* GetFromReadyNow() const;

    Engine::Task<bool> PrepareInTime(IAdUnitProviderBase* provider) const;
    void SetBidFloor() const;
    void LogSelector(std::string_view message, IAdUnitProviderBase* provider = nullptr) const;

    Request request;
    ParametersLoader& parameters;
    // Each may be none.
    IAdUnitProviderBase* mediationProvider = nullptr;
    IAdUnitProviderBase* crossPromoProvider = nullptr;
    IAdUnitProviderBase* biddingProvider = nullptr;
    IAdUnitProviderBase* candidate = nullptr;
    SelectionReason selectionReason = SelectionReason::CrossPromoNotSelected;
};

} // namespace Halvern::Advertisements::Selectors
