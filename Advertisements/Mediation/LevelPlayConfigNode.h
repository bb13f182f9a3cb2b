#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <optional>
#include <string>
#include <vector>

namespace Halvern::Advertisements::LevelPlay {

enum class AdFormat;

// The identifiers that the mediation gives, separated by commas.
struct AdUnitsConfiguration {
    std::string interstitialIds;
    std::string rewardedIds;
    std::string bannerIds;

    // False, and an error is logged, when all are missing.
    bool Validate() const;
};

enum class AdLoadStrategy { ReadyWhenFirst, WaitForAllLoaded };

struct AdUnitManagerConfiguration {
    bool reloadAdsDespiteReady = false;
    bool reloadAdsOnClose = false;
    bool reloadAdsOnFailed = false; // Failed to appear.
    AdLoadStrategy loadStrategy = AdLoadStrategy::ReadyWhenFirst;
    bool verboseAdUnitLogs = false; // Kept, but not read.
};

// Whether a build takes in the library of an advertising network.
struct AdapterUseChoice {
    std::string adapterName;
    bool use = true;
    bool isRequired = false;
    bool isDefault = false;
};

// Players whose advertisements bring up to so many dollars for a thousand impressions.
struct DynamicSegment {
    std::string segmentName;
    double appleThreshold = 0;
    double androidThreshold = 0;
};

// The settings of the mediation.
struct LevelPlayConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "LevelPlayConfigNode";

    std::string appKey = "invalid";
    std::string adMobAppId = "invalid"; // Only shown to testers.
    bool enableTestSuite = true;
    bool enableMediationLogs = false;
    std::string serviceId = "k4Rw8mQz2";        // Of the mediation, in the consent manager.
    bool startMediationOnInitialization = true; // Otherwise with the first advertisement.
    bool interstitialDynamicSegmentation = false;
    bool rewardedDynamicSegmentation = false;
    AdUnitsConfiguration adUnitsConfiguration;
    AdUnitManagerConfiguration adUnitManagerConfiguration;
    std::vector<DynamicSegment> dynamicSegments{{"HighestValuable", 300, 300}, {"HigherValuable", 130, 150},
        {"HighValuable", 70, 90}, {"Valuable", 50, 60}, {"LowValuable", 30, 30}, {"LowerValuable", 20, 20},
        {"LowestValuable", 0, 0}}; // The highest first.

    // Kept, but not read: they concern the build, or what the library does by itself.
    std::vector<AdapterUseChoice> appleAdapters;
    std::vector<AdapterUseChoice> androidAdapters;
    std::string segmentName = "istestwithbid";
    bool shouldTrackNetworkState = true;
    bool automaticRewardedLoading = true;

    static LevelPlayConfigNode& Current();

    // At least one, which is empty when there is none.
    std::vector<std::string> GetAdUnitIds(AdFormat format) const;
    // The segment for what an impression brings, in dollars for a thousand; none above the highest.
    const DynamicSegment* FindSegment(double ecpm) const;

    bool Validate() override;
};

// One advertising network that the mediation was built with.
struct LevelPlayAdapterVersionInfo {
    std::string name;
    std::string version;

    // As the file "Core/LevelPlayAdapterVersions" lists them.
    static std::vector<LevelPlayAdapterVersionInfo> AdapterList();
};

} // namespace Halvern::Advertisements::LevelPlay
