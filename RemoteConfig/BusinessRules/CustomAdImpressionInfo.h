/*
 * Builds ad impressions from the game's own values, or from another impression read through its
 * interface. Both ways end in the base constructor, which gets all six values; nothing is added
 * here.
 */
#pragma once

#include "Core/Advertisements/AdImpressionInfo.h"
#include "Core/Services/Interfaces/IAttributionService.h"

#include <string>
#include <utility>

namespace Halvern::BusinessLogic {

// An impression of the game's own making.
class CustomAdImpressionInfo final : public Advertisements::AdImpressionInfo {
public:
    CustomAdImpressionInfo(Attribution::AdRevenueMediation mediation, std::string placement, double revenue,
        std::string adNetwork, std::string adFormat, std::string adUnitId)
        : AdImpressionInfo(NameOf(mediation), std::move(placement), revenue, std::move(adNetwork), std::move(adFormat),
              std::move(adUnitId))
    {
    }
    explicit CustomAdImpressionInfo(const IAdImpressionInfo& other)
        : AdImpressionInfo(other.Mediation(), other.Placement(), other.Revenue(), other.AdNetwork(), other.AdFormat(),
              other.AdUnitId())
    {
    }

private:
    // Static, because the constructor calls it before the base exists. It returns literals, so the
    // pointer stays valid.
    static const char* NameOf(Attribution::AdRevenueMediation mediation)
    {
        switch (mediation) {
        case Attribution::AdRevenueMediation::VantorLevelPlay:
            return "LevelPlay";
        case Attribution::AdRevenueMediation::AppLovinMax:
            return "AlMAX";
        // A mediation without a case of its own is reported under this name too.
        default:
            return "Custom";
        }
    }
};

} // namespace Halvern::BusinessLogic
