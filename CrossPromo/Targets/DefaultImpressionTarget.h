#pragma once

#include "CrossPromo/Interface/IImpressionTarget.h"

namespace Halvern::CrossPromo {

// Tries for as long as it takes to reach the tracking addresses. Comes after the target that tries once.
class DefaultImpressionTarget final : public IImpressionTarget, public Engine::TaskOwner {
public:
    int Priority() const override { return 0; }
    void Initialize() override { }
    void Deinitialize() override { }
    Engine::Task<bool> ExecuteImpression(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo) override;
    Engine::Task<bool> ExecuteImpression(
        std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> trackingUrls) override;
    Engine::Task<bool> ExecuteImpression(
        std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> trackingUrls, bool processUrls) override;

private:
    Engine::Task<bool> Call(std::vector<std::string> urls, const char* announcement);
};

} // namespace Halvern::CrossPromo
