/*
 * Walks up a list of thresholds as the lifetime revenue grows and remembers the index reached,
 * which never goes back. The list must ascend, since the walk stops at the first one not reached.
 */
#include "RemoteConfig/BusinessRules/ThresholdCalculator.h"

namespace Halvern::BusinessLogic {

ThresholdCalculator::ThresholdCalculator(
    const LifetimeRevenue& revenue, const ThresholdCalculatorConfiguration& configuration)
    : lifetimeRevenue(revenue)
    , configuration(configuration)
{
    CalculateThreshold({});
}

float ThresholdCalculator::ActualThreshold() const
{
    return configuration.thresholds.empty() ? 0 : configuration.thresholds[actualThresholdIndex];
}

void ThresholdCalculator::CalculateThreshold(const std::function<void(float threshold)>& callback)
{
    const auto& thresholds = configuration.thresholds;
    // With {0, 1, 5} and a revenue of 6, one call tells 1 and then 5; the first entry is never
    // told. Adding 1 to the index, rather than taking 1 from the size, keeps an empty list from
    // wrapping.
    while (actualThresholdIndex + 1 < thresholds.size()
        && lifetimeRevenue.Revenue() >= thresholds[actualThresholdIndex + 1]) {
        actualThresholdIndex++;
        // The index has moved even if events are off, so a threshold passed then is not told
        // later.
        if (callback && configuration.eventsEnabled)
            callback(thresholds[actualThresholdIndex]);
    }
}

} // namespace Halvern::BusinessLogic
