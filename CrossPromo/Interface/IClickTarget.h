#pragma once

#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "CrossPromo/Interface/IAdInfo.h"
#include "Engine/Base/Task.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// One way of carrying out a click. The service makes every described type of this kind and asks them in the order of
// their priority, highest first, until one says that it has handled the click.
class IClickTarget {
public:
    virtual ~IClickTarget() = default;

    virtual int Priority() const = 0;
    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;
    virtual Engine::Task<bool> ExecuteClick(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo) = 0;
    // On one game of a split ad.
    virtual Engine::Task<bool> ExecuteClick(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo, std::string appId,
        std::vector<std::string> trackingEndpoints) = 0;
};

} // namespace Halvern::CrossPromo
