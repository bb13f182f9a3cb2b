#pragma once

#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "CrossPromo/Interface/IAdInfo.h"
#include "Engine/Base/Task.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// One way of telling that an ad was seen. Made and asked like the click targets, until one has sent it.
class IImpressionTarget {
public:
    virtual ~IImpressionTarget() = default;

    virtual int Priority() const = 0;
    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;
    virtual Engine::Task<bool> ExecuteImpression(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo) = 0;
    virtual Engine::Task<bool> ExecuteImpression(
        std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> impressionEndpoints) = 0;
    // With `processUrls`, the ad's TrackingEvents fill in the addresses first.
    virtual Engine::Task<bool> ExecuteImpression(
        std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> impressionEndpoints, bool processUrls) = 0;
};

} // namespace Halvern::CrossPromo
