/*
 * Sends a purchase to Firebase if there is such a service, stores its time in the preferences and
 * then tells the subscribers. The stored time doubles as the mark of a paying user, which lasts
 * across runs until ClearPurchaseStatus deletes it.
 */
#include "RemoteConfig/BusinessRules/PurchaseTracking.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Text/TimeText.h"
#include "Engine/Store/Preferences.h"

namespace Halvern::BusinessLogic {

using Engine::Preferences;

static constexpr const char* PurchaseTimeKey = "QUIXSDK_purchase_time"; // Of the last one.

void PurchaseTracking::TrackCustomPurchase(double revenue, const std::string& currency, const std::string& contentId)
{
    Core::Try<Firebase::IFirebaseService>([&](auto& firebase) {
        firebase.LogEvent("purchase", {{"value", revenue}, {"currency", currency}, {"content_id", contentId}});
    });
    Preferences::SetText(
        PurchaseTimeKey, ToText(std::chrono::time_point_cast<TimeSpan>(std::chrono::system_clock::now())));
    // Raised last, so a subscriber who calls HasMadePurchase already gets true.
    PurchaseMade.Raise();
}

bool PurchaseTracking::HasMadePurchase()
{
    // Only the key's presence counts; the time itself is not read.
    return Preferences::Has(PurchaseTimeKey);
}

void PurchaseTracking::ClearPurchaseStatus()
{
    Preferences::Delete(PurchaseTimeKey);
    Log::Info("The user no longer counts as one who pays.");
}

} // namespace Halvern::BusinessLogic
