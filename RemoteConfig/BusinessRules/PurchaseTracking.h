#pragma once

#include "Engine/Base/Event.h"

#include <string>

namespace Halvern::BusinessLogic {

// Reports what the user has paid, and remembers that the user pays.
class PurchaseTracking {
public:
    Engine::Event<> PurchaseMade;

    void TrackCustomPurchase(double revenue, const std::string& currency, const std::string& contentId);
    static bool HasMadePurchase();
    static void ClearPurchaseStatus();
};

} // namespace Halvern::BusinessLogic
