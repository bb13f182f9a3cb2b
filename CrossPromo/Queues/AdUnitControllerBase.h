#pragma once

#include "CrossPromo/Interface/IAdUnitController.h"
#include "CrossPromo/Queues/AdQueue.h"

#include <map>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// Keeps one queue for each placement. A derived class turns what is ready into ads:
//
//     std::shared_ptr<IAd> BannerController::GetAdForPlacement(const std::string& placement)
//     {
//         AdQueue* queue = FindQueue(placement);
//         const auto data = queue ? queue->GetNextReadyQueueElement(true, true) : nullptr;
//         return data ? std::make_shared<Banner>(DisplayedAdInfo::FromAdData(data, placement)) : nullptr;
//     }
class AdUnitControllerBase : public IAdUnitController {
public:
    AdUnitControllerBase(CrossPromoService& service, AdUnit adUnit);

    AdUnit SupportedAdUnit() const { return adUnit; }
    // As the configuration names it for this ad unit; empty while the service does not run.
    std::string DefaultPlacement() const;

    bool IsAvailable() const override { return isAvailable; }
    void Initialize() override { }
    void Deinitialize() override { }
    std::shared_ptr<IAd> GetAdForPlacement(const std::string&) override { return nullptr; }
    void SetWaterfallsData(const std::vector<WaterfallEntry>& entries) override;
    // Asks for a video alone, whatever else the ads of this unit need.
    bool IsAdAvailableForPlacement(const std::string& placement) override;
    void AdvanceQueue(const std::string& placement) override;

protected:
    // That of the default placement when this one has none; may be none.
    AdQueue* FindQueue(const std::string& placement);

    CrossPromoService& service; // Owns this.
    std::map<std::string, AdQueue> queues;

private:
    AdUnit adUnit;
    bool isAvailable = false;
};

} // namespace Halvern::CrossPromo
