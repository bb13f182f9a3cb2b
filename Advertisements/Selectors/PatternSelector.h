#pragma once

#include "Advertisements/Selectors/ParametersLoader.h"
#include "Core/Services/Interfaces/Advertisements/ISelector.h"

#include <memory>
#include <optional>
#include <string>

namespace Halvern::Advertisements::Selectors {

class Selection;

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
    // What cross-promotion and analytics are told of it.
    void Remember(IAdUnitProviderBase* provider, const Selection& selection, const std::string& placement);

    std::unique_ptr<ParametersLoader> parameters;
    const Engine::Type* resultType = nullptr;
    std::string logPrefix;

    bool firstNonCpFired = false; // Mediation or bidding has served an impression.
    std::optional<MissedImpressionReport> missedMediationReport;
    IAdUnitProviderBase* lastSelectedProvider = nullptr;
};

} // namespace Halvern::Advertisements::Selectors
