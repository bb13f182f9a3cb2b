/*
 * Reads and checks the settings of the mediation and describes their types to the engine. Validate
 * sorts the segments from high to low, and FindSegment depends on that order when it walks them.
 * GetAdUnitIds splits one text of identifiers for the format asked for, and AdapterList reads its
 * list from a resource, apart from the settings node. DescribeMediationConfig registers the types
 * and fields under text names.
 */
#include "Advertisements/Mediation/LevelPlayConfigNode.h"

#include "Advertisements/Mediation/StandIn/MediationSdk.h"
#include "Core/Application/Platform.h"
#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Core/Services/Core.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <sstream>

namespace Halvern::Advertisements {
namespace LevelPlay {
namespace {

constexpr const char* ResourceLoadPath = "Core/LevelPlayAdapterVersions";

// Cuts spaces and tabs at both ends and keeps those inside. For " ab " begin is 1 and the last
// other character is at 2, so 2 + 1 - 1 = 2 characters are taken. Text of nothing but blanks has
// no begin and gives an empty string, which also keeps npos out of substr.
std::string Trim(const std::string& text)
{
    const std::size_t begin = text.find_first_not_of(" \t");
    return begin == std::string::npos ? "" : text.substr(begin, text.find_last_not_of(" \t") + 1 - begin);
}

} // namespace

bool AdUnitsConfiguration::Validate() const
{
    // One filled list is enough, since a game may use only some of the formats. The texts are not
    // trimmed here, so a single space counts as set.
    if (!interstitialIds.empty() || !rewardedIds.empty() || !bannerIds.empty())
        return true;
    Log::Error("[LevelPlay] no identifiers are set, ads will not work! Please use Thornlake IDs Importer to fetch "
               "updated identifiers. If this error persist, please contact ids team.");
    return false;
}

LevelPlayConfigNode& LevelPlayConfigNode::Current()
{
    // The node is dereferenced at once, so the configuration must hold it before anybody calls
    // this.
    return *Core::Config().GetConfigNode<LevelPlayConfigNode>();
}

bool LevelPlayConfigNode::Validate()
{
    // FindSegment stops at the first threshold that is too low, so the list has to descend. The
    // sort is stable: segments with equal Apple thresholds keep the order in which they were
    // configured.
    std::ranges::stable_sort(dynamicSegments, std::ranges::greater(), &DynamicSegment::appleThreshold);
    // The result is dropped on purpose of the flow here: missing identifiers are logged, but the
    // node still counts as valid.
    adUnitsConfiguration.Validate();
    return true;
}

std::vector<std::string> LevelPlayConfigNode::GetAdUnitIds(AdFormat format) const
{
    // Banner is the fallback for whatever is neither rewarded nor interstitial, so a new format
    // would get the banner identifiers until it has its own case.
    const std::string& text = format == AdFormat::Rewarded ? adUnitsConfiguration.rewardedIds
        : format == AdFormat::Interstitial                 ? adUnitsConfiguration.interstitialIds
                                                           : adUnitsConfiguration.bannerIds;
    std::vector<std::string> ids;
    // The added comma makes empty text give one empty identifier, where getline would otherwise
    // give none. "a, b" becomes "a, b," and gives "a" and "b". Empty parts are kept: "a,,b" gives
    // three entries, and "a," gives "a" and an empty one.
    std::istringstream parts(text + ",");
    for (std::string part; std::getline(parts, part, ',');)
        ids.push_back(Trim(part));
    return ids;
}

// Returns the last segment whose threshold is not below the value. With the default list on Apple,
// 100 passes 300 and 130 and stops at 70, so "HigherValuable" fits. The pointer leads into
// dynamicSegments and is void once that list is changed or sorted anew.
const DynamicSegment* LevelPlayConfigNode::FindSegment(double ecpm) const
{
    const int platform = Platform::Current();
    // A pointer to member picks the column once, so that the loop is the same for all platforms.
    // By default 140 gives "HigherValuable" on Android, where the threshold is 150, but
    // "HighestValuable" on Apple, where 130 is already too low.
    const auto threshold = platform == Platform::Android || platform == Platform::Amazon
        ? &DynamicSegment::androidThreshold
        : &DynamicSegment::appleThreshold;
    const DynamicSegment* fitting = nullptr;
    for (const DynamicSegment& segment : dynamicSegments) {
        // An equal value still fits: 130 on Apple stays in the segment of 130. If the first
        // threshold is already lower, as with 400 against 300, the result stays null.
        if (segment.*threshold < ecpm)
            break;
        fitting = &segment;
    }
    return fitting;
}

std::vector<LevelPlayAdapterVersionInfo> LevelPlayAdapterVersionInfo::AdapterList()
{
    const auto text = Engine::Resources::Read(ResourceLoadPath, {".json"});
    // A resource that cannot be read counts as "[]", and text that cannot be parsed falls back on
    // an empty list in the next line. The caller therefore can't tell either case from a build
    // without adapters.
    const auto list = Json::DeserializeFromString<std::vector<LevelPlayAdapterVersionInfo>>(text.value_or("[]"));
    return list ? *list : std::vector<LevelPlayAdapterVersionInfo>();
}

} // namespace LevelPlay

void DescribeMediationConfig(Engine::Types& types)
{
    using namespace LevelPlay;
    // The registered names are plain text, apart from the C++ names. Renaming a member in the code
    // leaves its registered name as it was, and a new member stays unknown to the registry until
    // it gets a line here.
    const std::string space = "Halvern.Advertisements.LevelPlay.";
    types.Add<AdUnitsConfiguration>(space + "AdUnitsConfiguration")
        .Field("interstitialIds", &AdUnitsConfiguration::interstitialIds)
        .Field("rewardedIds", &AdUnitsConfiguration::rewardedIds)
        .Field("bannerIds", &AdUnitsConfiguration::bannerIds);
    types.AddEnumeration<AdLoadStrategy>(space + "AdLoadStrategy",
        {{"ReadyWhenFirst", AdLoadStrategy::ReadyWhenFirst}, {"WaitForAllLoaded", AdLoadStrategy::WaitForAllLoaded}});
    types.Add<AdUnitManagerConfiguration>(space + "AdUnitManagerConfiguration")
        .Field("reloadAdsDespiteReady", &AdUnitManagerConfiguration::reloadAdsDespiteReady)
        .Field("reloadAdsOnClose", &AdUnitManagerConfiguration::reloadAdsOnClose)
        .Field("reloadAdsOnFailed", &AdUnitManagerConfiguration::reloadAdsOnFailed)
        .Field("loadStrategy", &AdUnitManagerConfiguration::loadStrategy)
        .Field("verboseAdUnitLogs", &AdUnitManagerConfiguration::verboseAdUnitLogs);
    types.Add<AdapterUseChoice>(space + "AdapterUseChoice")
        .Field("adapterName", &AdapterUseChoice::adapterName)
        .Field("use", &AdapterUseChoice::use)
        .Field("isRequired", &AdapterUseChoice::isRequired)
        .Field("isDefault", &AdapterUseChoice::isDefault);
    types.Add<DynamicSegment>(space + "DynamicSegment")
        .Field("segmentName", &DynamicSegment::segmentName)
        .Field("appleThreshold", &DynamicSegment::appleThreshold)
        .Field("androidThreshold", &DynamicSegment::androidThreshold);
    types.Add<LevelPlayConfigNode>(space + "LevelPlayConfigNode")
        .Base<ConfigNode>()
        .Field("appKey", &LevelPlayConfigNode::appKey)
        .Field("adMobAppId", &LevelPlayConfigNode::adMobAppId)
        .Field("enableTestSuite", &LevelPlayConfigNode::enableTestSuite)
        .Field("enableMediationLogs", &LevelPlayConfigNode::enableMediationLogs)
        .Field("serviceId", &LevelPlayConfigNode::serviceId)
        .Field("startMediationOnInitialization", &LevelPlayConfigNode::startMediationOnInitialization)
        .Field("interstitialDynamicSegmentation", &LevelPlayConfigNode::interstitialDynamicSegmentation)
        .Field("rewardedDynamicSegmentation", &LevelPlayConfigNode::rewardedDynamicSegmentation)
        .Field("adUnitsConfiguration", &LevelPlayConfigNode::adUnitsConfiguration)
        .Field("adUnitManagerConfiguration", &LevelPlayConfigNode::adUnitManagerConfiguration)
        .Field("dynamicSegments", &LevelPlayConfigNode::dynamicSegments)
        .Field("appleAdapters", &LevelPlayConfigNode::appleAdapters)
        .Field("androidAdapters", &LevelPlayConfigNode::androidAdapters)
        .Field("segmentName", &LevelPlayConfigNode::segmentName)
        .Field("shouldTrackNetworkState", &LevelPlayConfigNode::shouldTrackNetworkState)
        .Field("automaticRewardedLoading", &LevelPlayConfigNode::automaticRewardedLoading);
    types.Add<LevelPlayAdapterVersionInfo>(space + "LevelPlayAdapterVersionInfo")
        .Field("name", &LevelPlayAdapterVersionInfo::name)
        .Field("version", &LevelPlayAdapterVersionInfo::version);
}

} // namespace Halvern::Advertisements
