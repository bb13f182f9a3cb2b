/*
 * Holds what is known of one shown advertisement: who arranged it, where it appeared and what it
 * earned. The values are set once in the constructor and can only be read afterwards, through the
 * interface.
 */
#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdImpressionInfo.h"

#include <string>
#include <utility>

namespace Halvern::Advertisements {

// A record of one impression, for whoever reports them.
class AdImpressionInfo : public IAdImpressionInfo {
public:
    // Five of the arguments are strings, and their order is not that of the members: placement and
    // revenue come before the network. A mix-up would still compile.
    AdImpressionInfo(std::string mediation, std::string placement, double revenue, std::string adNetwork,
        std::string adFormat, std::string adUnitId)
        : mediation(std::move(mediation))
        , adNetwork(std::move(adNetwork))
        , adFormat(std::move(adFormat))
        , adUnitId(std::move(adUnitId))
        , placement(std::move(placement))
        , revenue(revenue)
    {
    }

    const std::string& Mediation() const override { return mediation; }
    const std::string& AdNetwork() const override { return adNetwork; }
    const std::string& AdFormat() const override { return adFormat; }
    const std::string& AdUnitId() const override { return adUnitId; }
    const std::string& Placement() const override { return placement; }
    double Revenue() const override { return revenue; }

private:
    std::string mediation;
    std::string adNetwork;
    std::string adFormat;
    std::string adUnitId;
    std::string placement;
    double revenue;
};

} // namespace Halvern::Advertisements
