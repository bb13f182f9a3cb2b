/*
 * Declares an impression target that needs no setup or teardown and ranks, with priority 1, ahead
 * of DefaultImpressionTarget with its 0.
 */
#pragma once

#include "CrossPromo/Interface/IImpressionTarget.h"

namespace Halvern::CrossPromo {

// Calls each tracking address once, for ten seconds at most.
class VantorWebRequestImpressionTarget final : public IImpressionTarget, public Engine::TaskOwner {
public:
    int Priority() const override { return 1; }
    void Initialize() override { }
    void Deinitialize() override { }
    Engine::Task<bool> ExecuteImpression(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo) override;
    Engine::Task<bool> ExecuteImpression(
        std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> impressionEndpoints) override;
    // processUrls has the ad's tracking events fill in the addresses; an ad without such events
    // has them called as they came.
    Engine::Task<bool> ExecuteImpression(
        std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> impressionEndpoints, bool processUrls) override;
};

} // namespace Halvern::CrossPromo
