#pragma once

#include "CrossPromo/Interface/Content.h"
#include "CrossPromo/WaterfallSource/ServerRecords.h"

#include <string>
#include <vector>

namespace Halvern::CrossPromo::CrossPromoWaterfallSourceUtils {

// "android", "amazon", "samsung" or "ios": the platform, or the store that the game came from.
std::string GetPlatformID();
std::vector<std::string> GetSupportedClickTargets();
// Package name of the store that the game came from.
std::string GetVendorBundleId();

// The server's name for it; "unknown" for the page of more games, which is no queue.
std::string GetAdUnitTypeString(AdUnit adUnit);
const CrossPromoQueue* GetQueueForAdUnit(const CrossPromoWaterfallResponse& response, AdUnit adUnit);
Asset CreateFromQueueModel(const QueueAsset& asset);
// Ignores the case of the format.
const QueueAsset* GetFromAssets(const std::vector<QueueAsset>& assets, const std::string& adUnitFormat);

// A game's page in the store of this platform, otherwise in the one that everybody has.
struct StoreTarget {
    const CrossPromoAndroidTarget* target = nullptr; // None when the game is in neither.
    std::string vendorBundleId;
};
StoreTarget GetAndroidStoreTarget(const CrossPromoClickTarget& clickTargets, const std::string& logPrefix);

// What every question to the server tells about the application and the device.
CrossPromoWaterfallQuery MakeQuery(const std::string& appId, const std::string& advertisingId);

} // namespace Halvern::CrossPromo::CrossPromoWaterfallSourceUtils
