#pragma once

#include "RemoteConfig/BusinessRules/BusinessLogicConfigNode.h"
#include "RemoteConfig/BusinessRules/LifetimeRevenue.h"

#include <cstddef>
#include <functional>

namespace Halvern::BusinessLogic {

// Tells when the revenue passes a threshold, each of them once. What it has passed before this was made is not told.
class ThresholdCalculator {
public:
    // Both must outlive this.
    ThresholdCalculator(const LifetimeRevenue& revenue, const ThresholdCalculatorConfiguration& configuration);

    float ActualThreshold() const; // The highest that was passed.
    void CalculateThreshold(const std::function<void(float threshold)>& callback);

private:
    const LifetimeRevenue& lifetimeRevenue;
    const ThresholdCalculatorConfiguration& configuration;
    std::size_t actualThresholdIndex = 0;
};

} // namespace Halvern::BusinessLogic
