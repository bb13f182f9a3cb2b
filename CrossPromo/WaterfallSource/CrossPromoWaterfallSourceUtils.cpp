/*
 * Works out which platform and store the game belongs to, and uses that to fill queries and choose
 * click targets. GetPlatformID is the root: the supported targets, the store target and MakeQuery
 * build on its answer, and GetVendorBundleId falls back on it. The lookups return pointers into
 * the server's records, which must outlive them.
 */
#include "CrossPromo/WaterfallSource/CrossPromoWaterfallSourceUtils.h"

#include "Core/Application/Platform.h"
#include "Core/Application/SystemLocaleProvider.h"
#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "CrossPromo/Android/AndroidPackages.h"
#include "CrossPromo/Android/AndroidStore.h"
#include "CrossPromo/WaterfallSource/CrossPromoWaterfallSourceConfigNode.h"
#include "Engine/Display/Display.h"

#include <algorithm>
#include <stdexcept>
#include <strings.h>

namespace Halvern::CrossPromo::CrossPromoWaterfallSourceUtils {

// Emulation goes before the real platform, so a tester can get "samsung" on any device. Otherwise
// an installation from Amazon's store gives "amazon", and any other installer, or none, gives
// "android".
std::string GetPlatformID()
{
    const auto configuration = Core::Config().GetConfigNode<CrossPromoWaterfallSourceConfigNode>();
    if (configuration->emulateTargetStore) {
        switch (configuration->emulatedTargetStore) {
        case EmulatedStore::GooglePlay:
            return "android";
        case EmulatedStore::AmazonApps:
            return "amazon";
        case EmulatedStore::SamsungGalaxy:
            return "samsung";
        }
        // Reached by a number outside the enumeration, such as 3.
        throw std::invalid_argument(Format("Could not match store {0}.", configuration->emulatedTargetStore));
    }
    const int platform = Platform::Current();
    if (platform == Platform::iOS || platform == Platform::tvOS)
        return "ios";
    return AndroidPackages::InstallerOfThisApplication() == AndroidStore::AmazonAppStoreBundleId ? "amazon" : "android";
}

// The general platform comes first, then the store if it differs, then the web: "amazon" gives
// android, amazon, web, while "ios" gives ios, web without a repeat.
std::vector<std::string> GetSupportedClickTargets()
{
    const std::string own = GetPlatformID();
    std::vector<std::string> targets{own == "ios" ? "ios" : "android"};
    if (own != targets.front())
        targets.push_back(own);
    targets.emplace_back("web");
    return targets;
}

// A known installer wins even while a store is emulated; the platform decides only when there is
// none.
std::string GetVendorBundleId()
{
    if (const std::string installer = AndroidPackages::InstallerOfThisApplication(); !installer.empty())
        return installer;
    const std::string platform = GetPlatformID();
    if (platform == "amazon")
        return AndroidStore::AmazonAppStoreBundleId;
    if (platform == "samsung")
        return AndroidStore::SamsungGalaxyStoreBundleId;
    return platform == "ios" ? AndroidStore::AppleAppStoreBundleId : AndroidStore::GooglePlayStoreBundleId;
}

std::string GetAdUnitTypeString(AdUnit adUnit)
{
    switch (adUnit) {
    case AdUnit::EmbeddedSquare:
        return "embedded";
    case AdUnit::Banner:
        return "banner";
    case AdUnit::Interstitial:
        return "interstitial";
    case AdUnit::Rewarded:
        return "rewarded";
    case AdUnit::InteractiveIcon:
        return "interactiveIcons";
    default:
        return "unknown";
    }
}

// Compares names exactly and takes the first match. "unknown" finds nothing unless the server
// itself sends a queue of that name.
const CrossPromoQueue* GetQueueForAdUnit(const CrossPromoWaterfallResponse& response, AdUnit adUnit)
{
    const auto found = std::ranges::find(response.queues, GetAdUnitTypeString(adUnit), &CrossPromoQueue::adUnit);
    return found == response.queues.end() ? nullptr : &*found;
}

Asset CreateFromQueueModel(const QueueAsset& asset)
{
    return {.RemoteUri = asset.url,
        .AssetInfo = AssetInfo{
            asset.adUnitFormat, asset.assetId, asset.originalName, asset.size, asset.isSplitScreen, asset.isMoreGames}};
}

// Takes the first match, so the order of the assets decides between two of the same format.
const QueueAsset* GetFromAssets(const std::vector<QueueAsset>& assets, const std::string& adUnitFormat)
{
    const auto found = std::ranges::find_if(assets,
        [&](const QueueAsset& asset) { return strcasecmp(asset.adUnitFormat.c_str(), adUnitFormat.c_str()) == 0; });
    return found == assets.end() ? nullptr : &*found;
}

// On "amazon" with only a Google Play page, that page is taken and the change logged. On "android"
// with only an Amazon page the result is empty, since other stores are not tried.
StoreTarget GetAndroidStoreTarget(const CrossPromoClickTarget& clickTargets, const std::string& logPrefix)
{
    const std::string platform = GetPlatformID();
    if (platform == "amazon" && clickTargets.amazonStore)
        return {&*clickTargets.amazonStore, AndroidStore::AmazonAppStoreBundleId};
    if (platform == "samsung" && clickTargets.samsungStore)
        return {&*clickTargets.samsungStore, AndroidStore::SamsungGalaxyStoreBundleId};
    if (!clickTargets.googlePlay)
        return {};
    if (platform != "android")
        Log::InfoFormat("{0} Source platform is {1}, but click targets for this platform were not included. Defaulting "
                        "to Google Play Store.",
            logPrefix, platform);
    return {&*clickTargets.googlePlay, AndroidStore::GooglePlayStoreBundleId};
}

// Leaves the queue's name, the system version and the ad units to the caller. The one identifier
// goes into both idfa and gaid, and the one region into both country and region.
CrossPromoWaterfallQuery MakeQuery(const std::string& appId, const std::string& advertisingId)
{
    const std::string region = SystemLocaleProvider::RegionInfo().TwoLetterISORegionName;
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    return {.productId = appId,
        .idfa = advertisingId,
        .gaid = advertisingId,
        .userCountry = region,
        .userRegion = region,
        .resolution = {screen.width, screen.height},
        .osType = GetPlatformID(),
        .supportedClickTargets = GetSupportedClickTargets(),
        .deviceModel = screen.deviceModel};
}

} // namespace Halvern::CrossPromo::CrossPromoWaterfallSourceUtils
