#pragma once

#include "CrossPromo/Interface/IAdFilter.h"

#include <vector>

namespace Halvern::CrossPromo {

// Asks the device's package manager. What cannot be asked counts as not installed.
class AdFilterAndroid final : public IAdFilter {
public:
    void Initialize() override { }
    void Deinitialize() override { }
    bool CanShowAd(const AdFilterArgs&) override { return false; } // Nobody goes by this here.
    std::string GetIosSchema(const AdFilterArgs&) override { return {}; }
    bool IsTargetAppNotInstalled(const AdFilterArgs& arguments) override;
    void AddToFilter(const AdFilterArgs& arguments) override { additionalFilter.push_back(arguments); }
    // Games that count as installed although the device lacks them.
    const std::vector<AdFilterArgs>& AdditionalFilter() const { return additionalFilter; }

private:
    std::vector<AdFilterArgs> additionalFilter;
};

} // namespace Halvern::CrossPromo
