/*
 * Lets a pattern decide which provider gets the next impression, and keeps account of impressions
 * that mediation missed. PrepareAdUnit has to come first, as the selection needs the type of the
 * result. SelectProvider loads the parameters once, runs a Selection and remembers its outcome;
 * OnFinished then advances the pattern and, if cross-promotion filled in for mediation, sends the
 * report that Remember prepared. Both sides meet in lastSelectedProvider and
 * missedMediationReport.
 */
#include "Advertisements/Selectors/PatternSelector.h"

#include "Advertisements/Selectors/Selection.h"
#include "Core/Advertisements/AdvertisementsExtensions.h"
#include "Core/Advertisements/DescribeAdUnit.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Text/ClassName.h"

namespace Halvern::Advertisements {
namespace Selectors {
namespace {

constexpr const char* TrackingParam = "af_sub3";

// None for a kind of another module, which the server does not know.
std::optional<CrossPromo::AdUnit> GetAdUnitFromType(const Engine::Type& resultType)
{
    if (resultType.Is(Engine::TypeOf<IInterstitialAdResult>()))
        return CrossPromo::AdUnit::Interstitial;
    if (resultType.Is(Engine::TypeOf<IRewardedAdResult>()))
        return CrossPromo::AdUnit::Rewarded;
    if (resultType.Is(Engine::TypeOf<IBannerAdResult>()))
        return CrossPromo::AdUnit::Banner;
    return std::nullopt;
}

} // namespace

void PatternSelector::PrepareAdUnit(const Engine::Type& unit)
{
    // Only the address is kept, so the type has to outlive the selector.
    resultType = &unit;
    logPrefix = Format("[PatternSelector : {0}]", GetAdUnitName(unit));
}

Engine::Task<IAdUnitProviderBase*> PatternSelector::SelectProvider(
    AdProviders providers, std::string placement, bool immediate, Engine::Cancellation cancellation)
{
    // Leaves before the parameters are created, so an empty list does not use up the first
    // selection.
    if (providers.empty())
        co_return nullptr;
    Selection::Request request{logPrefix, providers, placement, immediate, cancellation, firstNonCpFired};
    // A selection that comes while the first one still loads the settings goes on with the defaults.
    const bool isFirst = !parameters;
    if (isFirst) {
        // Assigned before the wait, because a second call tells by this pointer that loading has
        // already begun.
        parameters = std::make_unique<ParametersLoader>(GetAdUnitFromType(*resultType), GetAdUnitName(*resultType));
        co_await parameters->EnsureConfigLoaded();
    }
    Selection selection(request, *parameters);
    // Only the first selection warns, so the log is not filled with repetitions.
    if (isFirst)
        selection.WarnOfProvidersWithoutAPlace();
    IAdUnitProviderBase* provider = co_await selection.SelectProvider();
    Log::InfoFormat("{0} Returning provider: {1} IsReady={2} after {3}", logPrefix, ClassName(provider),
        AdvertisementsExtensions::IsReady(provider), request.timeTracker);
    if (cancellation.IsRequested())
        co_return nullptr; // What was chosen before may be showing.
    // A cancelled selection does not get here, so OnFinished still finds the provider and the
    // report of the advertisement that may be on the screen.
    Remember(provider, selection, placement);
    co_return provider;
}

// Compares the provider that was chosen with the candidate of the selection. If they are the same,
// nothing was missed and an older report is dropped. If the candidate was mediation but
// cross-promotion is returned, a report is begun here, completed below with the reason, and sent
// by OnFinished once the advertisement has been seen.
void PatternSelector::Remember(IAdUnitProviderBase* provider, const Selection& selection, const std::string& placement)
{
    lastSelectedProvider = provider;
    if (provider == selection.Candidate()) {
        missedMediationReport.reset();
    } else if (IsMediation(selection.Candidate())) {
        missedMediationReport = {.realtimeSinceStartup = static_cast<float>(Engine::Clock::RealTime()),
            .placement = placement,
            .providerType = ClassName(selection.Candidate()),
            .adUnitName = GetAdUnitName(*resultType)};
    }
    ICrossPromoProvider* crossPromo = AsCrossPromo(provider);
    if (!crossPromo)
        return;
    SelectionReason reason = selection.Reason();
    try {
        if (missedMediationReport) {
            // An offline fill replaces the selection's own reason, both in the report and in the
            // tracking parameter. OnFinished later reads this stored flag, since the provider's
            // state may have changed by then.
            missedMediationReport->wasOfflineFillCp = crossPromo->IsOfflineFill();
            reason = missedMediationReport->wasOfflineFillCp ? SelectionReason::OfflineFill : reason;
            missedMediationReport->crossPromoSelectionReason = reason;
        }
        Log::InfoFormat("{0} Adding tracking parameter to Cross-Promotion {1}", logPrefix, GetTrackingString(reason));
        crossPromo->AddTrackingParameter(TrackingParam, GetTrackingString(reason));
    } catch (...) {
        Log::InfoFormat("{0} Exception occured when trying to set tracking param : {1} {2}", logPrefix,
            GetTrackingString(reason), Exceptions::Current());
    }
}

void PatternSelector::OnFinished(const IAdResult& result)
{
    // A failed advertisement does not advance the pattern, so the same step is tried again, and a
    // pending report is kept.
    if (!result.WasSuccess())
        return;
    // Comes before the check of the provider type, so a success without a type still counts as a
    // step.
    if (parameters)
        parameters->OnSuccessfulImpression();
    if (!result.ProviderType()) {
        Log::ErrorFormat("[{0}:{1}] Result provider type was null", "PatternSelector", "OnFinished");
        return;
    }
    Log::InfoFormat(
        "[{0}:{1}] Received finished with  {2}", "PatternSelector", "OnFinished", result.ProviderType()->ShortName());
    if (!result.ProviderType()->Is(Engine::TypeOf<ICrossPromoProvider>())) {
        // Passed on to later selections in their request.
        firstNonCpFired = true;
        return;
    }
    // The result names only a type, so the provider itself comes from the last selection. Without
    // a report, cross-promotion was not standing in for mediation and there is nothing to send.
    ICrossPromoProvider* crossPromo = AsCrossPromo(lastSelectedProvider);
    if (!crossPromo || !missedMediationReport)
        return;
    if (missedMediationReport->wasOfflineFillCp) {
        Log::InfoFormat("{0} Not reporting missing impression as it happened in OfflineFill mode", logPrefix);
    } else {
        Log::InfoFormat("{0} Reporting missed mediation CrossPromo Impression detected, was lastCrossPromo.offline={1} "
                        "missedMediationReport.wasOfflineFillCp={2}",
            logPrefix, crossPromo->IsOfflineFill(), missedMediationReport->wasOfflineFillCp);
        ParametersLoader::ReportSelectedProvider(*missedMediationReport);
    }
    // Dropped in both cases, so one missed impression is not reported twice.
    missedMediationReport.reset();
}

} // namespace Selectors

void DescribePatternSelector(Engine::Types& types)
{
    types.Add<Selectors::PatternSelector>("Halvern.Advertisements.Selectors.PatternSelector`1").Base<ISelector>();
}

} // namespace Halvern::Advertisements
