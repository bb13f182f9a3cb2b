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
//         const auto data = FindNext(placement);
//         return data ? std::make_shared<Banner>(data, placement) : nullptr;
//     }
class AdUnitControllerBase : public IAdUnitController {
public:
    // What a creative must have to become an ad of this unit.
    struct Needs {
        bool page;
        bool video;
    };

    AdUnitControllerBase(CrossPromoService& service, AdUnit adUnit, Needs needs);

    AdUnit SupportedAdUnit() const { return adUnit; }
    // As the configuration names it for this ad unit; empty while the service does not run.
    std::string DefaultPlacement() const;

    bool IsAvailable() const override { return isAvailable; }
    void Initialize() override { }
    void Deinitialize() override { }
    std::shared_ptr<IAd> GetAdForPlacement(const std::string&) override { return nullptr; }
    void SetWaterfallsData(const std::vector<WaterfallEntry>& entries) override;
    bool IsAdAvailableForPlacement(const std::string& placement) override;
    void AdvanceQueue(const std::string& placement) override;

protected:
    // That of the default placement when this one has none; may be none.
    AdQueue* FindQueue(const std::string& placement);
    // The one to make the next ad of; none when none is ready.
    std::shared_ptr<AdData> FindNext(const std::string& placement);

    CrossPromoService& service; // Owns this.
    std::map<std::string, AdQueue> queues;

private:
    AdUnit adUnit;
    Needs needs;
    bool isAvailable = false;
};

} // namespace Halvern::CrossPromo
