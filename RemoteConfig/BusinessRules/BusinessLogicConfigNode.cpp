/*
 * Brings the three threshold lists into ascending order with 0 in front, and describes the node
 * and its threshold type to the engine by field name. The service calls Validate before it builds
 * its trackers.
 */
#include "RemoteConfig/BusinessRules/BusinessLogicConfigNode.h"

#include "Core/Serialization/JsonAnnotations.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern {
namespace BusinessLogic {

// True if at least one list had to change. For example, {1, 0.5} becomes {0, 0.5, 1} and counts as
// a change, while {0, 1} stays and doesn't. Duplicates are kept.
bool BusinessLogicConfigNode::Validate()
{
    bool hasChanged = false;
    for (auto* configuration : {&firebaseAdRevenueThresholds, &mmpAdRevenueThresholds, &facebookAdRevenueThresholds}) {
        // Sorts a copy, since the original is needed for the comparison below.
        std::vector<float> sorted = configuration->thresholds;
        std::ranges::sort(sorted);
        // The test for empty must come first, as front() on an empty vector is undefined; an empty
        // list becomes {0}.
        if (sorted.empty() || sorted.front() != 0)
            sorted.insert(sorted.begin(), 0);
        // Added up with |=, so an unchanged later list doesn't hide an earlier change.
        hasChanged |= sorted != configuration->thresholds;
        configuration->thresholds = std::move(sorted);
    }
    return hasChanged;
}

} // namespace BusinessLogic

void DescribeBusinessLogicConfigNode(Engine::Types& types)
{
    using namespace BusinessLogic;
    types.Add<ThresholdCalculatorConfiguration>("Halvern.BusinessLogic.ThresholdCalculatorConfiguration")
        .Field("thresholds", &ThresholdCalculatorConfiguration::thresholds)
        .Field("eventsEnabled", &ThresholdCalculatorConfiguration::eventsEnabled);
    using Node = BusinessLogicConfigNode;
    // Each setting is tied to its text by hand, so a new member needs a line here too.
    types.Add<Node>("Halvern.BusinessLogic.BusinessLogicConfigNode")
        .Base<ConfigNode>()
        .Field("importFirebaseConfig", &Node::importFirebaseConfig,
            JsonDescription("Configuration will be imported from Firebase Remote Config."))
        .Field("facebookMediationClickedEvents", &Node::facebookMediationClickedEvents)
        .Field("mmpMediationClickedEvents", &Node::mmpMediationClickedEvents)
        .Field("useDynamicRevenueFb", &Node::useDynamicRevenueFb)
        .Field("useDynamicRevenueMmp", &Node::useDynamicRevenueMmp)
        .Field("facebookCrossPromotionClickedEvents", &Node::facebookCrossPromotionClickedEvents)
        .Field("mmpCrossPromotionClickedEvents", &Node::mmpCrossPromotionClickedEvents)
        .Field("firebaseAdRevenueThresholds", &Node::firebaseAdRevenueThresholds)
        .Field("mmpAdRevenueThresholds", &Node::mmpAdRevenueThresholds)
        .Field("facebookAdRevenueThresholds", &Node::facebookAdRevenueThresholds);
}

} // namespace Halvern
