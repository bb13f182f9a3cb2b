/*
 * Chooses the provider for one impression. The constructor sorts the providers into three places;
 * SelectProvider then takes a candidate from the payer pattern, the expected revenue or the
 * default pattern, and prepares it if it is not ready. When that fails, the fallback prepares the
 * others and takes a ready one. The candidate keeps naming the provider whose turn it was, even if
 * another is returned, while the reason is overwritten on the way. An immediate request goes
 * through the same choices without preparing or waiting.
 */
#include "Advertisements/Selectors/Selection.h"

#include "Advertisements/Selectors/Preparation.h"
#include "Core/Advertisements/AdvertisementsExtensions.h"
#include "Core/Logging/Log.h"
#include "Core/Text/ClassName.h"

#include <algorithm>
#include <utility>

namespace Halvern::Advertisements::Selectors {
namespace {

constexpr auto IsReady = &AdvertisementsExtensions::IsReady;

template<class Predicate>
IAdUnitProviderBase* FindFirst(const AdProviders& providers, Predicate isWanted)
{
    const auto found = std::ranges::find_if(providers, isWanted);
    return found == providers.end() ? nullptr : *found;
}

std::string GetProviderDescription(IAdUnitProviderBase* provider)
{
    if (!provider)
        return "";
    const char* kind = AsCrossPromo(provider) ? "Cross-Promotion, " : AsBidding(provider) ? "OpenRTB " : "Mediation ";
    return kind
        + (IsReady(provider) ? " (IsReady=true) "
                             : Format(" ({0}) ", AdvertisementsExtensions::Ask(provider, &IAdState::State)));
}

} // namespace

ICrossPromoProvider* AsCrossPromo(IAdUnitProviderBase* provider)
{
    return dynamic_cast<ICrossPromoProvider*>(provider);
}

IBiddingProvider* AsBidding(IAdUnitProviderBase* provider)
{
    return dynamic_cast<IBiddingProvider*>(provider);
}

// None counts as mediation too, since both casts give null for it.
bool IsMediation(IAdUnitProviderBase* provider)
{
    return !AsCrossPromo(provider) && !AsBidding(provider);
}

// The places are filled from the member, because the argument has been moved from by then. This
// relies on request being declared before them.
Selection::Selection(Request newRequest, ParametersLoader& parameters)
    : request(std::move(newRequest))
    , parameters(parameters)
    , mediationProvider(FindFirst(request.providers, IsMediation))
    , crossPromoProvider(FindFirst(request.providers, AsCrossPromo))
    , biddingProvider(FindFirst(request.providers, AsBidding))
{
}

void Selection::WarnOfProvidersWithoutAPlace() const
{
    for (IAdUnitProviderBase* provider : request.providers) {
        // Not none for a provider from the list: it would have taken the empty place of its kind
        // itself.
        IAdUnitProviderBase* first = AsCrossPromo(provider) ? crossPromoProvider
            : AsBidding(provider)                           ? biddingProvider
                                                            : mediationProvider;
        if (provider != first) {
            Log::WarningFormat("{0} {1} gets no turn: {2} has been described before it, and is of the same kind.",
                request.logPrefix, ClassName(provider), ClassName(first));
        }
    }
}

void Selection::LogSelector(std::string_view message, IAdUnitProviderBase* provider) const
{
    Log::InfoFormat(
        "{0} {1} {2} after {3} ", request.logPrefix, message, GetProviderDescription(provider), request.timeTracker);
}

Engine::Task<IAdUnitProviderBase*> Selection::SelectProvider()
{
    // Bidding then holds two places, so a Mediation step and the fallback to mediation lead to it
    // as well.
    if (!mediationProvider) {
        Log::InfoFormat("{0} Warning, substituting bidding provider for mediation since mediation is not present. "
                        "Things might not work as intended",
            request.logPrefix);
        mediationProvider = biddingProvider;
    }
    if (!mediationProvider) {
        selectionReason = SelectionReason::MisconfigurationFill;
        co_return candidate = crossPromoProvider;
    }
    // With no cross-promotion there is nothing to weigh: mediation is returned as it is, ready or
    // not, and the reason stays CrossPromoNotSelected.
    if (!crossPromoProvider)
        co_return candidate = mediationProvider;

    // From here on mediation and cross-promotion both exist, and bidding may still be none. For a
    // player who has paid, the payer pattern goes before expected revenue when both are on.
    const CrossPromo::SelectorData& data = parameters.Data();
    if (data.payerPatternOn && parameters.DidUserBuySomething()) {
        candidate = GetFromPattern(parameters.PayerPatternPlayer(), SelectionReason::PayerPatternFill);
    } else if (data.ecpmOn) {
        candidate = co_await ResolveEcpm();
        LogSelector("Checking candidate based ecpm", candidate);
    } else {
        candidate = GetFromPattern(parameters.DefaultPatternPlayer(), SelectionReason::PatternFill);
    }
    co_return co_await EnsureProviderReadyOrUseFallback();
}

// Reads the player's current step without moving it on. A missing player, or a step whose provider
// does not exist, ends with mediation and MisconfigurationFill instead of the given reason; a
// Bidding step without a bidding provider is such a case.
IAdUnitProviderBase* Selection::GetFromPattern(PatternEntryPlayer* player, SelectionReason reason)
{
    parameters.SetCurrentPlayer(player);
    if (!player) {
        Log::InfoFormat("{0} CurrentPlayer is null", request.logPrefix);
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

IAdUnitProviderBase* Selection::GetFromPatternEntry(PatternEntry entry) const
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

IAdUnitProviderBase* Selection::GetFallbackForMissingPatternEntry(const std::string& problem)
{
    selectionReason = SelectionReason::MisconfigurationFill;
    LogSelector(problem + ", falling back to available provider", mediationProvider);
    return mediationProvider;
}

// Expected revenue.

Engine::Task<IAdUnitProviderBase*> Selection::ResolveEcpm()
{
    // The floor has to be set before the bidding provider starts to prepare, or that load would
    // not know it.
    SetBidFloor();
    if (!request.immediate) {
        std::vector<Preparation> preparations;
        // Started together before the first wait, so the whole takes as long as the slowest one,
        // not the sum of them.
        for (IAdUnitProviderBase* provider : {mediationProvider, crossPromoProvider, biddingProvider})
            preparations.push_back({provider, PrepareInTime(provider)});
        for (const Preparation& preparation : preparations)
            co_await preparation.isReady;
    }
    // The order decides, not the higher revenue: mediation wins as soon as it reaches the
    // threshold, even if bidding expects more. Cross-promotion is the remainder and need not be
    // ready yet.
    if (CheckEcpmThreshold(mediationProvider))
        co_return mediationProvider;
    if (CheckEcpmThreshold(biddingProvider))
        co_return biddingProvider;
    selectionReason = SelectionReason::EcpmFill;
    co_return crossPromoProvider;
}

// Compares the revenue of a single impression: a threshold of 0.01 asks for at least 0.00001. A
// provider that is not ready fails whatever it expects.
bool Selection::CheckEcpmThreshold(IAdUnitProviderBase* provider) const
{
    // The threshold is for a thousand impressions.
    return IsReady(provider)
        && AdvertisementsExtensions::Ask(provider, &IAdUnitProviderBase::ExpectedRevenue)
        >= parameters.Data().ecpmThreshold / 1000.0;
}

void Selection::SetBidFloor() const
{
    if (IBiddingProvider* bidding = AsBidding(biddingProvider))
        Engine::World::Guard(
            nullptr, "a provider that bids", [&] { bidding->SetBidFloor(parameters.Data().openRtbBidFloor, "USD"); });
}

// When the candidate is not ready.

Engine::Task<bool> Selection::PrepareInTime(IAdUnitProviderBase* provider) const
{
    // Passes the full limit on each call, whatever time the selection has used already. A
    // candidate that runs out its 45000 ms can thus be followed by fallback waits with limits of
    // their own.
    return AdvertisementsExtensions::PrepareOrTimeout(
        provider, request.placement, parameters.Data().timeoutMs, request.cancellation);
}

Engine::Task<IAdUnitProviderBase*> Selection::EnsureProviderReadyOrUseFallback()
{
    if (IsReady(candidate))
        co_return candidate;
    LogSelector(Format("Attempting to prepare selected provider as it was not ready {0}",
                    request.immediate ? "(Show Mode)" : ""),
        candidate);
    if (!request.immediate) {
        if (co_await PrepareInTime(candidate))
            co_return candidate;
        // Looked at after a failed preparation, so that a cancelled request starts no fallback. A
        // candidate that did get ready is returned before this.
        if (request.cancellation.IsRequested())
            co_return nullptr;
        LogSelector(Format("Selected provider ({0} did not became ready, will try to prepare others and take first "
                           "ready",
                        ClassName(candidate)),
            candidate);
    }
    co_return co_await GetFallbackProvider();
}

Engine::Task<IAdUnitProviderBase*> Selection::GetFallbackProvider()
{
    // Replaces the reason the pattern or the revenue gave: from here on what counts is whether
    // mediation or bidding has served before.
    selectionReason = request.hasMediationServed ? SelectionReason::NoFill : SelectionReason::PreFill;
    if (request.immediate)
        co_return GetFromReadyNow();

    AdProviders waitList{mediationProvider, biddingProvider, crossPromoProvider};
    // Mediation gets a second try with bidding loading beside it. Bidding is taken if it is ready
    // by the time mediation has failed; otherwise cross-promotion alone is left to wait for.
    if (parameters.Data().useOpenRtbInNoFill && biddingProvider) {
        const Engine::Task<bool> mediation = PrepareInTime(mediationProvider);
        SetBidFloor();
        // When bidding stands in for mediation, both share one task, so the provider is not
        // prepared twice.
        const Engine::Task<bool> bidding =
            biddingProvider == mediationProvider ? mediation : PrepareInTime(biddingProvider);
        if (co_await mediation)
            co_return mediationProvider;
        if (bidding.IsDone() && bidding.Result())
            co_return biddingProvider;
        waitList = {crossPromoProvider};
    }
    // The candidate may have become ready during the waits above, which makes another one
    // needless.
    if (!IsReady(candidate))
        co_await WaitForFirstReady(waitList);
    if (!IsReady(candidate)) {
        const auto readiness = [](IAdUnitProviderBase* provider) {
            return provider ? Format("{0}", IsReady(provider)) : "";
        };
        LogSelector(Format("Still failed with the selected provider, statuses are mediationProvider.IsReady={0} "
                           "biddingProvider.IsReady={1} crossPromoProvider.IsReady={2}",
            readiness(mediationProvider), readiness(biddingProvider), readiness(crossPromoProvider)));
    }
    co_return GetFromReadyNow();
}

// The list may hold empty places but needs at least one provider: with none, FirstDone would never
// end.
Engine::Task<> Selection::WaitForFirstReady(AdProviders waitList)
{
    std::vector<Preparation> preparations;
    for (IAdUnitProviderBase* provider : waitList) {
        if (provider)
            preparations.push_back({provider, PrepareInTime(provider)});
    }
    co_await FirstDone(preparations);

    // A slow mediation gets the rest of its time when cross-promotion was faster.
    const auto isDone = [](const Preparation& preparation) { return preparation.isReady.IsDone(); };
    // The extra wait is for one case: cross-promotion is the first finished entry in list order,
    // the candidate was another kind, and mediation is in the list and still loading. FirstDone
    // has ended, so the search for a finished entry finds one.
    const auto mediation = std::ranges::find(preparations, mediationProvider, &Preparation::provider);
    if (std::ranges::find_if(preparations, isDone)->provider != crossPromoProvider || AsCrossPromo(candidate)
        || mediation == preparations.end() || isDone(*mediation))
        co_return;
    // Counted from the tracker's start, unlike the limit in PrepareInTime: with 45000 ms allowed
    // and 30000 used, mediation gets 15000 more. If the candidate has used up the limit, nothing
    // is left.
    const int rest = parameters.Data().timeoutMs - request.timeTracker.Millis();
    if (rest <= 0)
        co_return;
    LogSelector(Format("Cross-Promotion ready first, waiting {0}ms for mediation before falling back", rest),
        mediationProvider);
    // Which of the two ended it does not matter here; GetFromReadyNow asks the providers again.
    co_await Engine::FirstOf(mediation->isReady, Engine::Delay(rest / 1000.0, request.cancellation));
}

// Tries the candidate, then mediation, then the other two in the order useOpenRtbInNoFill sets. It
// waits for nothing, so it also serves immediate requests.
IAdUnitProviderBase* Selection::GetFromReadyNow() const
{
    if (IsReady(candidate))
        return candidate;
    const bool takesBiddingFirst = parameters.Data().useOpenRtbInNoFill;
    struct Choice {
        IAdUnitProviderBase* provider;
        const char* message;
    };
    const Choice bidding{biddingProvider, "Falling back to ready Bidding/OpenRTB provider"};
    const Choice crossPromo{crossPromoProvider, "Falling back to ready Cross-Promotion provider"};
    for (const Choice& choice : {Choice{mediationProvider, "Falling back to ready mediation provider"},
             takesBiddingFirst ? bidding : crossPromo, takesBiddingFirst ? crossPromo : bidding}) {
        if (!IsReady(choice.provider))
            continue;
        LogSelector(choice.message, choice.provider);
        return choice.provider;
    }
    // Nobody is ready. Cross-promotion is returned all the same, so the caller can get a provider
    // that is not ready.
    return crossPromoProvider;
}

} // namespace Halvern::Advertisements::Selectors
