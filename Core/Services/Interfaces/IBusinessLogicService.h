#pragma once

#include "Core/Services/ICoreService.h"

#include <string>

namespace Halvern::Advertisements {
class IAdImpressionInfo;
}

namespace Halvern::BusinessLogic {

// Turns what advertisements and purchases bring into events of the analytics and attribution services. Main thread
// only.
class IBusinessLogicService : public ICoreService {
public:
    // For an advertisement that the advertisements service knows nothing of. Any thread.
    virtual void TrackCustomAdImpression(const Advertisements::IAdImpressionInfo& info) = 0;
    // Likewise, for one of the billboards in the world, and what it has brought in US dollars.
    virtual void TrackBillboardImpression(const std::string& placement, double netRevenue) = 0;

    // Makes the user one who pays, for good.
    virtual void TrackCustomPurchase(double revenue, const std::string& currency, const std::string& contentId) = 0;
    virtual bool HasMadePurchase() const = 0;
    virtual Engine::Event<>& PurchaseMade() = 0; // After each purchase.
    virtual void ClearPurchaseStatus() = 0;      // For testers.
};

} // namespace Halvern::BusinessLogic
