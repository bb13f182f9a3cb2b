#pragma once

#include "Advertisements/Selectors/ParametersLoader.h"
#include "Advertisements/Selectors/Preparation.h"
#include "Core/Application/TimeTracker.h"
#include "Core/Services/Interfaces/Advertisements/ISelector.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Halvern::Advertisements::Selectors {

// Deals the impressions of a unit out to mediation, cross-promotion and bidding: by a pattern, by another one for
// players who pay, or by expected revenue. A provider that does not get ready in time gives way to one that does,
// mediation before bidding before cross-promotion.
class PatternSelector final : public ISelector, public Engine::TaskOwner {
public:
    void PrepareAdUnit(const Engine::Type& resultType) override;
    Engine::Task<IAdUnitProviderBase*> SelectProvider(
        AdProviders providers, std::string placement, bool immediate, Engine::Cancellation cancellation) override;
    void OnFinished(const IAdResult& result) override;

    // None before the first selection.
    ParametersLoader* Parameters() const { return parameters.get(); }

private:
    // What one selection was asked for.
    struct Request {
        std::string placement;
        bool immediate; // Nothing is prepared or waited for.
        Engine::Cancellation cancellation;
    };

    void FindKinds(const AdProviders& providers);
    Engine::Task<IAdUnitProviderBase*> SelectProviderInternal(Request request);
    Engine::Task<> EnsureConfigLoaded();

    IAdUnitProviderBase* GetFromPattern(PatternEntryPlayer* player, SelectionReason reason);
    IAdUnitProviderBase* GetFromPatternEntry(PatternEntry entry) const;
    IAdUnitProviderBase* GetFallbackForMissingPatternEntry(const std::string& problem);
    Engine::Task<IAdUnitProviderBase*> ResolveEcpm(Request request);
    bool CheckEcpmThreshold(IAdUnitProviderBase* provider) const;

    Engine::Task<IAdUnitProviderBase*> EnsureProviderReadyOrUseFallback(
        IAdUnitProviderBase* candidate, Request request);
    Engine::Task<IAdUnitProviderBase*> GetFallbackProvider(IAdUnitProviderBase* candidate, Request request);
    Engine::Task<> WaitForFirstReady(IAdUnitProviderBase* candidate, AdProviders waitList, Request request);
    IAdUnitProviderBase* GetFromReadyNow(IAdUnitProviderBase* candidate);

    Engine::Task<bool> PrepareInTime(IAdUnitProviderBase* provider, const Request& request) const;
    void SetBidFloor() const;
    void AddTrackingParamIfCrossPromo();
    void NoteMissedImpression(IAdUnitProviderBase* candidate, const std::string& placement);
    void LogSelector(std::string_view message, IAdUnitProviderBase* provider = nullptr) const;

    std::unique_ptr<ParametersLoader> parameters;
    const Engine::Type* resultType = nullptr;
    std::string logPrefix;

    // Of the present selection. Each may be none.
    Utility::TimeTracker timeTracker;
    IAdUnitProviderBase* mediationProvider = nullptr;
    IAdUnitProviderBase* crossPromoProvider = nullptr;
    IAdUnitProviderBase* biddingProvider = nullptr;
    SelectionReason selectionReason = SelectionReason::CrossPromoNotSelected;

    bool firstNonCpFired = false; // Mediation or bidding has served an impression.
    std::optional<MissedImpressionReport> missedMediationReport;
    IAdUnitProviderBase* lastSelectedProvider = nullptr;
};

} // namespace Halvern::Advertisements::Selectors
