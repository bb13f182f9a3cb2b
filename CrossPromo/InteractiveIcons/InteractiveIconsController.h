#pragma once

#include "CrossPromo/InteractiveIcons/InteractiveIcon.h"
#include "CrossPromo/Queues/AdUnitControllerBase.h"

#include <map>

namespace Halvern::CrossPromo {

// Hands out icons, at any time one for each game at most.
class InteractiveIconsController final : public AdUnitControllerBase {
public:
    explicit InteractiveIconsController(CrossPromoService& service)
        : AdUnitControllerBase(service, AdUnit::InteractiveIcon, {.page = false, .video = true})
    {
    }

    std::shared_ptr<IAd> GetAdForPlacement(const std::string& placement) override;
    // Its game may be offered again.
    void OnAdUnloaded(const std::string& adId);

private:
    std::map<std::string, std::shared_ptr<InteractiveIcon>> icons; // By id, until they are destroyed.
};

} // namespace Halvern::CrossPromo
