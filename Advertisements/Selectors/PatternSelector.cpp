#include "Advertisements/Selectors/PatternSelector.h"

#include "Core/Advertisements/AdvertisementsExtensions.h"
#include "Core/Advertisements/DescribeAdUnit.h"
#include "Core/Logging/Log.h"
#include "Core/Text/ClassName.h"

#include <stdexcept>

namespace Halvern::Advertisements {
namespace Selectors {
namespace {

constexpr const char* TrackingParam = "af_sub3";

ICrossPromoProvider* AsCrossPromo(IAdUnitProviderBase* provider)
{
    return dynamic_cast<ICrossPromoProvider*>(provider);
}

IBiddingProvider* AsBidding(IAdUnitProviderBase* provider)
{
    return dynamic_cast<IBiddingProvider*>(provider);
}

CrossPromo::AdUnit GetAdUnitFromType(const Engine::Type& resultType)
{
    if (resultType.Is(Engine::TypeOf<IInterstitialAdResult>()))
        return CrossPromo::AdUnit::Interstitial;
    if (resultType.Is(Engine::TypeOf<IRewardedAdResult>()))
        return CrossPromo::AdUnit::Rewarded;
    if (resultType.Is(Engine::TypeOf<IBannerAdResult>()))
        return CrossPromo::AdUnit::Banner;
    return CrossPromo::AdUnit::InteractiveIcon; // Which has no settings.
}

std::string GetProviderDescription(IAdUnitProviderBase* provider)
{
    if (!provider)
        return "";
    const char* kind = AsCrossPromo(provider) ? "Cross-Promotion, " : AsBidding(provider) ? "OpenRTB " : "Mediation ";
    return kind + (provider->IsReady() ? " (IsReady=true) " : Format(" ({0}) ", provider->State()));
}

} // namespace

void PatternSelector::PrepareAdUnit(const Engine::Type& unit)
{
    resultType = &unit;
    logPrefix = Format("[PatternSelector : {0}]", GetAdUnitName(unit));
}

void PatternSelector::LogSelector(std::string_view message, IAdUnitProviderBase* provider) const
{
    Log::InfoFormat("{0} {1} {2} after {3} ", logPrefix, message, GetProviderDescription(provider), timeTracker);
}

Engine::Task<IAdUnitProviderBase*> PatternSelector::SelectProvider(
    AdProviders providers, std::string placement, bool immediate, Engine::Cancellation cancellation)
{
    if (providers.empty())
        co_return nullptr;
    if (!immediate)
        selectionReason = SelectionReason::CrossPromoNotSelected;
    const Utility::TimeTracker tracker;
    FindKinds(providers);
    lastSelectedProvider = co_await SelectProviderInternal({placement, immediate, cancellation});
    Log::InfoFormat("{0} Returning provider: {1} IsReady={2} after {3}", logPrefix, ClassName(lastSelectedProvider),
        lastSelectedProvider && lastSelectedProvider->IsReady(), tracker);
    if (selectionReason != SelectionReason::CrossPromoNotSelected)
        AddTrackingParamIfCrossPromo();
    co_return lastSelectedProvider;
}

void PatternSelector::FindKinds(const AdProviders& providers)
{
    mediationProvider = crossPromoProvider = biddingProvider = nullptr;
    for (IAdUnitProviderBase* provider : providers) {
        if (AsCrossPromo(provider))
            crossPromoProvider = crossPromoProvider ? crossPromoProvider : provider;
        if (AsBidding(provider))
            biddingProvider = biddingProvider ? biddingProvider : provider;
        if (!AsCrossPromo(provider) && !AsBidding(provider) && !mediationProvider)
            mediationProvider = provider;
    }
    if (!mediationProvider) {
        Log::InfoFormat("{0} Warning, substituting bidding provider for mediation since mediation is not present. "
                        "Things might not work as intended",
            logPrefix);
        mediationProvider = biddingProvider;
    }
}

Engine::Task<IAdUnitProviderBase*> PatternSelector::SelectProviderInternal(Request request)
{
    timeTracker = {};
    co_await EnsureConfigLoaded();
    if (!mediationProvider) {
        selectionReason = SelectionReason::MisconfigurationFill;
        co_return crossPromoProvider;
    }
    if (!crossPromoProvider)
        co_return mediationProvider;

    const CrossPromo::SelectorData& data = parameters->Data();
    IAdUnitProviderBase* candidate = nullptr;
    if (data.payerPatternOn && parameters->DidUserBuySomething()) {
        candidate = GetFromPattern(parameters->PayerPatternPlayer(), SelectionReason::PayerPatternFill);
    } else if (data.ecpmOn) {
        candidate = co_await ResolveEcpm(request);
        LogSelector("Checking candidate based ecpm", candidate);
    } else {
        candidate = GetFromPattern(parameters->DefaultPatternPlayer(), SelectionReason::PatternFill);
    }

    IAdUnitProviderBase* chosen = co_await EnsureProviderReadyOrUseFallback(candidate, request);
    if (chosen == candidate)
        missedMediationReport.reset();
    else if (!AsBidding(candidate) && !AsCrossPromo(candidate))
        NoteMissedImpression(candidate, request.placement);
    co_return chosen;
}

// A selection that comes while the first one still loads goes on with the defaults.
Engine::Task<> PatternSelector::EnsureConfigLoaded()
{
    if (parameters)
        co_return;
    parameters = std::make_unique<ParametersLoader>(GetAdUnitFromType(*resultType), GetAdUnitName(*resultType));
    co_await parameters->EnsureConfigLoaded();
}

IAdUnitProviderBase* PatternSelector::GetFromPattern(PatternEntryPlayer* player, SelectionReason reason)
{
    parameters->SetCurrentPlayer(player);
    if (!player) {
        Log::InfoFormat("[PatternSelector:{0}] CurrentPlayer is null", resultType->ShortName());
        return GetFallbackForMissingPatternEntry("Default");
    }
    const bool isPayer = reason == SelectionReason::PayerPatternFill;
    IAdUnitProviderBase* provider = GetFromPatternEntry(player->CurrentStep());
    if (!provider) {
        return GetFallbackForMissingPatternEntry(Format("Pattern entry {0} has no available provider ({1} pattern)",
            player->CurrentStep(), isPayer ? "payer" : "default"));
    }
    LogSelector(
        isPayer ? "Candidate picked via Paying user pattern" : "Candidate picked via standard pattern", provider);
    selectionReason = reason;
    return provider;
}

IAdUnitProviderBase* PatternSelector::GetFromPatternEntry(PatternEntry entry) const
{
    switch (entry) {
    case PatternEntry::Mediation:
        return mediationProvider;
    case PatternEntry::CrossPromotion:
        return crossPromoProvider;
    case PatternEntry::Bidding:
        return biddingProvider;
    case PatternEntry::Invalid:
        break;
    }
    return nullptr;
}

IAdUnitProviderBase* PatternSelector::GetFallbackForMissingPatternEntry(const std::string& problem)
{
    selectionReason = SelectionReason::MisconfigurationFill;
    LogSelector(problem + ", falling back to available provider", mediationProvider);
    return mediationProvider;
}

// Expected revenue.

Engine::Task<IAdUnitProviderBase*> PatternSelector::ResolveEcpm(Request request)
{
    SetBidFloor();
    if (!request.immediate) {
        std::vector<Preparation> preparations;
        for (IAdUnitProviderBase* provider : {mediationProvider, crossPromoProvider, biddingProvider})
            preparations.push_back({provider, PrepareInTime(provider, request)});
        for (const Preparation& preparation : preparations)
            co_await preparation.isReady;
    }
    if (CheckEcpmThreshold(mediationProvider))
        co_return mediationProvider;
    if (CheckEcpmThreshold(biddingProvider))
        co_return biddingProvider;
    selectionReason = SelectionReason::EcpmFill;
    co_return crossPromoProvider;
}

bool PatternSelector::CheckEcpmThreshold(IAdUnitProviderBase* provider) const
{
    // The threshold is for a thousand impressions.
    return provider && provider->IsReady() && provider->ExpectedRevenue() >= parameters->Data().ecpmThreshold / 1000.0;
}

void PatternSelector::SetBidFloor() const
{
    if (IBiddingProvider* bidding = AsBidding(biddingProvider))
        bidding->SetBidFloor(parameters->Data().openRtbBidFloor, "USD");
}

// The candidate is not ready.

Engine::Task<bool> PatternSelector::PrepareInTime(IAdUnitProviderBase* provider, const Request& request) const
{
    return AdvertisementsExtensions::PrepareOrTimeout(
        provider, request.placement, parameters->Data().timeoutMs, request.cancellation);
}

Engine::Task<IAdUnitProviderBase*> PatternSelector::EnsureProviderReadyOrUseFallback(
    IAdUnitProviderBase* candidate, Request request)
{
    if (candidate->IsReady())
        co_return candidate;
    LogSelector(Format("Attempting to prepare selected provider as it was not ready {0}",
                    request.immediate ? "(Show Mode)" : ""),
        candidate);
    if (!request.immediate) {
        if (co_await PrepareInTime(candidate, request))
            co_return candidate;
        LogSelector(Format("Selected provider ({0} did not became ready, will try to prepare others and take first "
                           "ready",
                        ClassName(candidate)),
            candidate);
    }
    co_return co_await GetFallbackProvider(candidate, request);
}

Engine::Task<IAdUnitProviderBase*> PatternSelector::GetFallbackProvider(IAdUnitProviderBase* candidate, Request request)
{
    selectionReason = firstNonCpFired ? SelectionReason::NoFill : SelectionReason::PreFill;
    if (request.immediate)
        co_return GetFromReadyNow(candidate);

    AdProviders waitList{mediationProvider, biddingProvider, crossPromoProvider};
    if (parameters->Data().useOpenRtbInNoFill && biddingProvider) {
        const Engine::Task<bool> mediation = PrepareInTime(mediationProvider, request);
        SetBidFloor();
        const Engine::Task<bool> bidding =
            biddingProvider == mediationProvider ? mediation : PrepareInTime(biddingProvider, request);
        if (co_await mediation)
            co_return mediationProvider;
        if (bidding.IsDone() && bidding.Result())
            co_return biddingProvider;
        waitList = {crossPromoProvider};
    }
    if (!candidate->IsReady())
        co_await WaitForFirstReady(candidate, waitList, request);
    if (!candidate->IsReady()) {
        const auto readiness = [](IAdUnitProviderBase* provider) {
            return provider ? Format("{0}", provider->IsReady()) : "";
        };
        LogSelector(Format("Still failed with the selected provider, statuses are mediationProvider.IsReady={0} "
                           "biddingProvider.IsReady={1} crossPromoProvider.IsReady={2}",
            readiness(mediationProvider), readiness(biddingProvider), readiness(crossPromoProvider)));
    }
    co_return GetFromReadyNow(candidate);
}

Engine::Task<> PatternSelector::WaitForFirstReady(IAdUnitProviderBase* candidate, AdProviders waitList, Request request)
{
    std::vector<Preparation> preparations;
    for (IAdUnitProviderBase* provider : waitList) {
        if (provider)
            preparations.push_back({provider, PrepareInTime(provider, request)});
    }
    co_await FirstDone(preparations);

    // A slow mediation gets the rest of its time when cross-promotion was faster.
    const auto isDone = [](const Preparation& preparation) { return preparation.isReady.IsDone(); };
    const auto isMediation = [this](
                                 const Preparation& preparation) { return preparation.provider == mediationProvider; };
    const auto mediation = std::ranges::find_if(preparations, isMediation);
    if (std::ranges::find_if(preparations, isDone)->provider != crossPromoProvider || AsCrossPromo(candidate)
        || mediation == preparations.end() || isDone(*mediation))
        co_return;
    const int rest = parameters->Data().timeoutMs - timeTracker.Millis();
    if (rest <= 0)
        co_return;
    LogSelector(Format("Cross-Promotion ready first, waiting {0}ms for mediation before falling back", rest),
        mediationProvider);
    co_await Engine::FirstOf(mediation->isReady, Engine::Delay(rest / 1000.0, request.cancellation));
}

IAdUnitProviderBase* PatternSelector::GetFromReadyNow(IAdUnitProviderBase* candidate)
{
    if (candidate->IsReady())
        return candidate;
    const bool takesBiddingFirst = parameters->Data().useOpenRtbInNoFill;
    struct Choice {
        IAdUnitProviderBase* provider;
        const char* message;
    };
    const Choice bidding{biddingProvider, "Falling back to ready Bidding/OpenRTB provider"};
    const Choice crossPromo{crossPromoProvider, "Falling back to ready Cross-Promotion provider"};
    for (const Choice& choice : {Choice{mediationProvider, "Falling back to ready mediation provider"},
             takesBiddingFirst ? bidding : crossPromo, takesBiddingFirst ? crossPromo : bidding}) {
        if (!choice.provider || !choice.provider->IsReady())
            continue;
        LogSelector(choice.message, choice.provider);
        return choice.provider;
    }
    return crossPromoProvider;
}

// What cross-promotion and analytics are told.

void PatternSelector::AddTrackingParamIfCrossPromo()
{
    ICrossPromoProvider* crossPromo = AsCrossPromo(lastSelectedProvider);
    if (!crossPromo)
        return;
    const char* reason = GetTrackingString(selectionReason);
    LogSelector(Format("Adding tracking parameter to Cross-Promotion {0}", reason), lastSelectedProvider);
    crossPromo->AddTrackingParameter(TrackingParam, reason);
    if (missedMediationReport) {
        missedMediationReport->wasOfflineFillCp = crossPromo->IsOfflineFill();
        missedMediationReport->crossPromoSelectionReason = selectionReason;
    }
}

void PatternSelector::NoteMissedImpression(IAdUnitProviderBase* candidate, const std::string& placement)
{
    if (AsCrossPromo(crossPromoProvider)->IsOfflineFill())
        selectionReason = SelectionReason::OfflineFill;
    missedMediationReport = {.realtimeSinceStartup = static_cast<float>(Engine::Clock::RealTime()),
        .placement = placement,
        .providerType = ClassName(candidate),
        .adUnitName = GetAdUnitName(*resultType),
        .crossPromoSelectionReason = selectionReason};
}

void PatternSelector::OnFinished(const IAdResult& result)
{
    if (!result.WasSuccess())
        return;
    if (parameters)
        parameters->OnSuccessfulImpression();
    if (!result.ProviderType()) {
        Log::ErrorFormat("[{0}:{1}] Result provider type was null", "PatternSelector", "OnFinished");
        return;
    }
    Log::InfoFormat(
        "[{0}:{1}] Received finished with  {2}", "PatternSelector", "OnFinished", result.ProviderType()->ShortName());
    if (!result.ProviderType()->Is(Engine::TypeOf<ICrossPromoProvider>())) {
        firstNonCpFired = true;
        return;
    }
    ICrossPromoProvider* crossPromo = AsCrossPromo(lastSelectedProvider);
    if (!crossPromo || !missedMediationReport)
        return;
    if (missedMediationReport->wasOfflineFillCp) {
        LogSelector("Not reporting missing impression as it happened in OfflineFill mode", lastSelectedProvider);
    } else {
        LogSelector(Format("Reporting missed mediation CrossPromo Impression detected, was lastCrossPromo.offline={0} "
                           "missedMediationReport.wasOfflineFillCp={1}",
            crossPromo->IsOfflineFill(), missedMediationReport->wasOfflineFillCp));
        ParametersLoader::ReportSelectedProvider(*missedMediationReport);
    }
    missedMediationReport.reset();
}

} // namespace Selectors

void DescribePatternSelector(Engine::Types& types)
{
    types.Add<Selectors::PatternSelector>("Halvern.Advertisements.Selectors.PatternSelector`1").Base<ISelector>();
}

} // namespace Halvern::Advertisements
