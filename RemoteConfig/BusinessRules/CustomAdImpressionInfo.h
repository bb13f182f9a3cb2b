#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdImpressionInfo.h"
#include "Core/Services/Interfaces/IAttributionService.h"

#include <string>
#include <utility>

namespace Halvern::BusinessLogic {

// An impression of the game's own making.
class CustomAdImpressionInfo final : public Advertisements::IAdImpressionInfo {
public:
    CustomAdImpressionInfo(Attribution::AdRevenueMediation mediation, std::string placement, double revenue,
        std::string adNetwork, std::string adFormat, std::string adUnitId)
        : mediation(NameOf(mediation))
        , placement(std::move(placement))
        , revenue(revenue)
        , adNetwork(std::move(adNetwork))
        , adFormat(std::move(adFormat))
        , adUnitId(std::move(adUnitId))
    {
    }
    explicit CustomAdImpressionInfo(const IAdImpressionInfo& other)
        : mediation(other.Mediation())
        , placement(other.Placement())
        , revenue(other.Revenue())
        , adNetwork(other.AdNetwork())
        , adFormat(other.AdFormat())
        , adUnitId(other.AdUnitId())
    {
    }

    const std::string& Mediation() const override { return mediation; }
    const std::string& AdNetwork() const override { return adNetwork; }
    const std::string& AdFormat() const override { return adFormat; }
    const std::string& AdUnitId() const override { return adUnitId; }
    const std::string& Placement() const override { return placement; }
    double Revenue() const override { return revenue; }

private:
    static const char* NameOf(Attribution::AdRevenueMediation mediation)
    {
        switch (mediation) {
        case Attribution::AdRevenueMediation::VantorLevelPlay:
            return "LevelPlay";
        case Attribution::AdRevenueMediation::AppLovinMax:
            return "AlMAX";
        default:
            return "Custom";
        }
    }

    std::string mediation;
    std::string placement;
    double revenue;
    std::string adNetwork;
    std::string adFormat;
    std::string adUnitId;
};

} // namespace Halvern::BusinessLogic
