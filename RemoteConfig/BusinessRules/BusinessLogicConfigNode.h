#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <vector>

namespace Halvern::BusinessLogic {

struct ThresholdCalculatorConfiguration {
    std::vector<float> thresholds; // US dollars. Ascending and from 0 on, once validated.
    bool eventsEnabled = true;     // Otherwise thresholds are passed in silence.
};

// Who is told what about advertisements.
struct BusinessLogicConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "businessLogic";

    bool importFirebaseConfig = true; // Remote values have the last word.
    // Clicks on advertisements of a mediation, and on those for other games of ours.
    bool facebookMediationClickedEvents = false;
    bool mmpMediationClickedEvents = false;
    bool facebookCrossPromotionClickedEvents = false;
    bool mmpCrossPromotionClickedEvents = false;
    // The moment when the player has brought a certain amount; without remote values.
    bool useDynamicRevenueFb = false;
    bool useDynamicRevenueMmp = false;
    // What a player has brought so far.
    ThresholdCalculatorConfiguration firebaseAdRevenueThresholds{{0, 0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 1, 2}};
    ThresholdCalculatorConfiguration mmpAdRevenueThresholds{{0, 0.3f, 0.4f, 0.5f, 0.7f, 1, 2}, false};
    ThresholdCalculatorConfiguration facebookAdRevenueThresholds{
        {0, 0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 0.9f, 1, 1.5f, 2, 2.5f, 3, 3.5f, 4, 4.5f, 5, 10, 20, 50}};

    bool Validate() override;
};

} // namespace Halvern::BusinessLogic
