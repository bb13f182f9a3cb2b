/*
 * Adds the revenue of every ad impression to a lifetime total and turns that total into events for
 * Firebase, the attribution service and Facebook. TrackAdImpression feeds TrackRevenue, which runs
 * three threshold calculators over the one shared total and then checks the dynamic amount.
 * SetConfiguration fills the filters and dynamic settings these steps consult, first from the
 * constructor with no remote values and again when the service has some. The stored media source
 * decides whether the filters let a threshold event through to Facebook or the attribution
 * service.
 */
#include "RemoteConfig/BusinessRules/AdImpressionTracking.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Engine/Store/Preferences.h"
#include "RemoteConfig/Values/FindInUpperCase.h"
#include "RemoteConfig/Values/RemoteKeys.h"

#include <algorithm>

namespace Halvern::BusinessLogic {

using Attribution::AdRevenueMediation;
using Attribution::IAttributionService;
using Firebase::FindInUpperCase;
using Firebase::IFirebaseService;
using Firebase::RemoteValues;
using Social::IFacebookService;

namespace {

constexpr const char* MediaSourceKey = "QUIXSDK_ad_source";
// Holds until remote values give another amount, and again when theirs can't be read.
constexpr double UsualDynamicThreshold = 0.05;

// "a, b" as "a" and "b".
std::set<std::string> ReadNames(const RemoteValues* values, std::string_view key)
{
    std::set<std::string> names;
    const auto found = values ? values->find(key) : RemoteValues::const_iterator();
    if (!values || found == values->end())
        return names;
    constexpr const char* blanks = " \t\r\n";
    const std::string& text = found->second;
    // For "a, b" the first pass takes "a" and moves to 2, the second takes " b" and moves to 5,
    // past the size of 4. Without a further comma, find gives npos and min cuts it to the end of
    // the text.
    for (std::size_t begin = 0; begin <= text.size();) {
        const std::size_t end = std::min(text.find(',', begin), text.size());
        std::string name = text.substr(begin, end - begin);
        // For a name of blanks alone find_last_not_of gives npos, and npos + 1 is 0, so the whole
        // name is erased and then skipped.
        name.erase(name.find_last_not_of(blanks) + 1);
        name.erase(0, name.find_first_not_of(blanks));
        if (!name.empty())
            names.insert(std::move(name));
        begin = end + 1;
    }
    return names;
}

// The names are compared exactly, case included; whatever matches neither is Custom.
AdRevenueMediation MediationOf(const Advertisements::IAdImpressionInfo& impression)
{
    if (impression.Mediation() == "LevelPlay")
        return AdRevenueMediation::VantorLevelPlay;
    return impression.Mediation() == "AlMAX" ? AdRevenueMediation::AppLovinMax : AdRevenueMediation::Custom;
}

// "ad_revenue_over_0_1"
std::string NameOfThreshold(float threshold)
{
    std::string name = Format("ad_revenue_over_{0}", threshold);
    // Firebase event names take only letters, digits and underscores, so the decimal point can't
    // stay.
    std::ranges::replace(name, '.', '_');
    return name;
}

} // namespace

// As long as this is "unknown", a whitelist that isn't empty refuses the player unless it lists
// "unknown" itself.
std::string MediaSource()
{
    return Engine::Preferences::GetText(MediaSourceKey, "unknown");
}

// Filters read the source anew at each threshold, so a change counts from the next one on.
void SetMediaSource(const std::string& source)
{
    Engine::Preferences::SetText(MediaSourceKey, source);
}

// Initializers run in the order the members are declared, so the total must stay declared before
// the calculators and the dynamic threshold before the flag compared with it. They read the member
// node because givenNode has been moved from.
AdImpressionTracking::AdImpressionTracking(std::shared_ptr<BusinessLogicConfigNode> givenNode)
    : node(std::move(givenNode))
    , firebaseThresholdCalculator(lifetimeRevenue, node->firebaseAdRevenueThresholds)
    , mmpThresholdCalculator(lifetimeRevenue, node->mmpAdRevenueThresholds)
    , facebookThresholdCalculator(lifetimeRevenue, node->facebookAdRevenueThresholds)
    , dynamicAdRevenueThreshold(UsualDynamicThreshold)
    , dynamicAdRevenueReached(lifetimeRevenue.Revenue() >= dynamicAdRevenueThreshold)
{
    SetConfiguration(nullptr);
}

// Revenue is counted first, so threshold events go out ahead of the ad_impression event that
// caused them. One history line covers both services, if at least one was reached.
void AdImpressionTracking::TrackAdImpression(const Advertisements::IAdImpressionInfo& impression)
{
    TrackRevenue(impression.Revenue());

    const AdRevenueMediation mediation = MediationOf(impression);
    const bool isEventSent = Core::Try<IFirebaseService>([&](auto& firebase) {
        const bool isLevelPlay = mediation == AdRevenueMediation::VantorLevelPlay;
        firebase.LogEvent("ad_impression",
            {{"ad_platform", isLevelPlay ? "ironSource" : "appLovinMAX"}, {"ad_source", impression.AdNetwork()},
                {"ad_format", impression.AdFormat()}, {"ad_unit_name", impression.Placement()}, {"currency", "USD"},
                {"value", impression.Revenue()}});
    });
    const bool isRevenueSent = Core::Try<IAttributionService>([&](auto& attribution) {
        attribution.LogAdRevenue(
            impression.AdNetwork(), mediation, impression.Revenue(), "USD", {{"ad_unit", impression.AdFormat()}});
    });
    if (isEventSent || isRevenueSent)
        eventHistory.AddToHistory(Format("ad impression :{0} revenue {1} ({2}/{3}) ", impression.AdFormat(),
            impression.Revenue(), mediation, impression.AdNetwork()));
}

// The total must grow before anything else here, as the calculators and SendDynamicEvents all read
// it. Firebase is told without a filter, the other two only if theirs agrees.
void AdImpressionTracking::TrackRevenue(double revenue)
{
    lifetimeRevenue.Increase(revenue);
    firebaseThresholdCalculator.CalculateThreshold([this](float threshold) {
        if (Core::Try<IFirebaseService>([&](auto& firebase) { firebase.LogEventOnce(NameOfThreshold(threshold)); }))
            eventHistory.AddToHistory(Format("firebase: ad_revenue_over_{0}", threshold));
    });
    mmpThresholdCalculator.CalculateThreshold([this](float threshold) {
        const std::string name = NameOfThreshold(threshold);
        // The filter is asked first, so a refused source causes neither an event nor a history
        // line.
        if (mmpFilter.IsWhitelisted("IsMmpWhitelisted")
            && Core::Try<IAttributionService>([&](auto& attribution) { attribution.SendEvent(name); }))
            eventHistory.AddToHistory(Format("ad_revenue_over_{0}", threshold));
    });
    facebookThresholdCalculator.CalculateThreshold([this](float threshold) {
        // Two decimals are kept here: 0.5 gives ad_revenue_0_50_usd and 10 gives
        // ad_revenue_10_00_usd.
        std::string name = Format("ad_revenue_{0:.2f}_usd", threshold);
        std::ranges::replace(name, '.', '_');
        if (facebookFilter.IsWhitelisted("IsFbWhitelisted")
            && Core::Try<IFacebookService>([&](auto& facebook) { facebook.LogEvent(name); }))
            eventHistory.AddToHistory(name);
    });
    SendDynamicEvents();
}

void AdImpressionTracking::SendDynamicEvents()
{
    if (dynamicAdRevenueReached || (!dynamicAdRevenueFacebook && !dynamicAdRevenueMmp)
        || lifetimeRevenue.Revenue() < dynamicAdRevenueThreshold)
        return;
    // Set whichever services can be reached, so later impressions don't try again.
    dynamicAdRevenueReached = true;
    if (dynamicAdRevenueFacebook
        && Core::Try<IFacebookService>([](auto& facebook) { facebook.LogEvent("ad_revenue_dynamic_fb"); }))
        eventHistory.AddToHistory("ad_revenue_dynamic_fb");
    if (dynamicAdRevenueMmp
        && Core::Try<IAttributionService>([](auto& attribution) { attribution.SendEvent("ad_revenue_dynamic_mmp"); }))
        eventHistory.AddToHistory("ad_revenue_dynamic_mmp");
}

// With the import on, the filters are rebuilt at each call, and missing values or keys leave them
// empty, which lets all sources pass. The node's own dynamic flags count only with the import off.
void AdImpressionTracking::SetConfiguration(const RemoteValues* remoteValues)
{
    if (!node->importFirebaseConfig) {
        dynamicAdRevenueFacebook = node->useDynamicRevenueFb;
        dynamicAdRevenueMmp = node->useDynamicRevenueMmp;
        return;
    }
    facebookFilter = {ReadNames(remoteValues, RemoteKeys::FacebookRevenueSources),
        ReadNames(remoteValues, RemoteKeys::FacebookRevenueOutsiders)};
    mmpFilter = {ReadNames(remoteValues, RemoteKeys::MmpRevenueSources),
        ReadNames(remoteValues, RemoteKeys::MmpRevenueOutsiders)};
    if (!remoteValues)
        return;
    // A missing key counts as off.
    const auto isOn = [remoteValues](const char* key) { return FindInUpperCase(*remoteValues, key) == "TRUE"; };
    dynamicAdRevenueFacebook |= isOn(RemoteKeys::HasFacebookThreshold);
    dynamicAdRevenueMmp |= isOn(RemoteKeys::HasMmpThreshold);
    if (dynamicAdRevenueFacebook || dynamicAdRevenueMmp) {
        const auto threshold = remoteValues->find(RemoteKeys::RevenueThreshold);
        if (threshold != remoteValues->end()) {
            const auto amount = ReadAmount(threshold->second);
            if (!amount)
                Log::WarningFormat(
                    "The remote value AD_REVENUE_DYNAMIC_THRESHOLD is no amount: {0}", threshold->second);
            // A text that is no amount brings back 0.05, while a missing key leaves the threshold
            // as it was.
            dynamicAdRevenueThreshold = amount.value_or(UsualDynamicThreshold);
        }
        // Measured again because the threshold may have moved. With a total of 0.08, a new
        // threshold of 0.1 is still ahead and will cause an event, while 0.06 counts as passed and
        // causes none.
        dynamicAdRevenueReached = lifetimeRevenue.Revenue() >= dynamicAdRevenueThreshold;
    }
    node->mmpAdRevenueThresholds.eventsEnabled |= isOn(RemoteKeys::TellsMmpImpressions);
}

// The blacklist wins: a source on both lists is refused. The argument only labels the log line.
bool AdImpressionTracking::Filter::IsWhitelisted(const char* asked) const
{
    const std::string source = MediaSource();
    const bool isWhitelisted = !blacklist.contains(source) && (whitelist.empty() || whitelist.contains(source));
    Log::InfoFormat(
        "{0} :: {1} :: source=>{2} :: isWhitelisted=>{3}", "AdImpressionTracking", asked, source, isWhitelisted);
    return isWhitelisted;
}

} // namespace Halvern::BusinessLogic
