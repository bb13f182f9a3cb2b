#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdImpressionInfo.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "RemoteConfig/BusinessRules/EventHistory.h"
#include "RemoteConfig/BusinessRules/ThresholdCalculator.h"

#include <memory>
#include <set>
#include <string>

namespace Halvern::BusinessLogic {

// Where the player came from, as far as it is known: an advertising network, "organic" or "unknown".
std::string MediaSource();
void SetMediaSource(const std::string& source);

// Reports what each advertisement has brought, and when a player has brought a certain amount altogether.
class AdImpressionTracking {
public:
    explicit AdImpressionTracking(std::shared_ptr<BusinessLogicConfigNode> node);

    void TrackAdImpression(const Advertisements::IAdImpressionInfo& impression);
    // Remote values may be none.
    void SetConfiguration(const Firebase::RemoteValues* remoteValues);

    EventHistory& History() { return eventHistory; }

private:
    // Of media sources. An empty list allows all.
    struct Filter {
        std::set<std::string> whitelist;
        std::set<std::string> blacklist;

        bool IsWhitelisted(const char* asked) const;
    };

    void TrackRevenue(double revenue);
    void SendDynamicEvents();

    std::shared_ptr<BusinessLogicConfigNode> node;
    EventHistory eventHistory{"AdImpressionTracking"};
    LifetimeRevenue lifetimeRevenue{"QUIX_LIFETIME_REVENUE"};
    ThresholdCalculator firebaseThresholdCalculator;
    ThresholdCalculator mmpThresholdCalculator;
    ThresholdCalculator facebookThresholdCalculator;
    Filter mmpFilter;
    Filter facebookFilter;
    // One event more, at an amount that can be changed from afar.
    bool dynamicAdRevenueFacebook = false;
    bool dynamicAdRevenueMmp = false;
    double dynamicAdRevenueThreshold;
    bool dynamicAdRevenueReached;
};

} // namespace Halvern::BusinessLogic
