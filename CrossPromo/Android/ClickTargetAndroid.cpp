/*
 * Carries out a click on Android: the base class goes first, then the tracking addresses are
 * called, then the game or its store page is opened. The tracking calls may yield a store address,
 * which takes precedence over the store link built from the ad's ids. A click on the whole ad
 * tries the ad's own links as well, while a click on one game goes straight to the store.
 * Exceptions from these steps are logged and become false.
 */
#include "CrossPromo/Android/ClickTargetAndroid.h"

#include "Core/Logging/Log.h"
#include "CrossPromo/Android/AndroidStore.h"
#include "CrossPromo/Targets/OpenLink.h"
#include "CrossPromo/WaterfallSource/WebAddress.h"
#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {
namespace {

void OpenPromotedApp(const IAdInfo& adInfo, const std::string& storeUrl)
{
    const std::string& store = adInfo.VendorBundleId();
    // The chain stops at the first link that OpenLink reports as opened, so the order is the
    // preference: links into the game come before store pages.
    if (OpenLink(adInfo.Deeplink(), store) || OpenLink(adInfo.DirectClickLink(), store))
        return;
    if (!storeUrl.empty())
        return AndroidStore::OpenStoreDeeplink(store, storeUrl, false);
    if (OpenLink(adInfo.StoreUrl(), store))
        return;
    // The last resort, when no address worked. IsInstalled comes from the ad's facts; the device
    // is not asked again here.
    if (adInfo.IsInstalled())
        AndroidStore::OpenAppDirectly(adInfo.BundleId());
    else
        AndroidStore::OpenStore(adInfo);
}

void ReportFailure(const std::exception& problem)
{
    Log::ErrorFormat("[CP] Could not execute target on Android due to exception: {0}", problem.what());
}

} // namespace

Engine::Task<bool> ClickTargetAndroid::ExecuteClick(AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo)
{
    try {
        co_await ClickTarget::ExecuteClick(adUnit, adInfo);
        std::string storeUrl;
        // A repeated click does not call the tracking addresses again. The store address then
        // stays empty, and the ad's own addresses decide.
        if (!adInfo->AlreadyClicked())
            storeUrl = co_await CallTrackingUrls(adInfo->Clicks());
        OpenPromotedApp(*adInfo, storeUrl);
        co_return true;
    } catch (const std::exception& problem) {
        ReportFailure(problem);
    }
    co_return false;
}

Engine::Task<bool> ClickTargetAndroid::ExecuteClick(
    AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo, std::string appId, std::vector<std::string> trackingEndpoints)
{
    try {
        co_await ClickTarget::ExecuteClick(adUnit, adInfo, appId, trackingEndpoints);
        // Called on every click on a game, as AlreadyClicked is not consulted here.
        const std::string storeUrl = co_await CallTrackingUrls(trackingEndpoints);
        // Without a store address the link is built from the game's id, or from the ad's own
        // bundle id when appId is empty.
        if (storeUrl.empty())
            AndroidStore::OpenStore(
                appId.empty() ? adInfo->BundleId() : appId, adInfo->VendorBundleId(), adInfo->UtmSource());
        else
            AndroidStore::OpenStoreDeeplink(adInfo->VendorBundleId(), storeUrl, false);
        co_return true;
    } catch (const std::exception& problem) {
        ReportFailure(problem);
    }
    co_return false;
}

bool ClickTargetAndroid::MatchStoreUrl(const std::string& url) const
{
    // Google Play alone is matched, by its host and the /store path that GetStoreLink also uses
    // for it.
    return WebAddress::LeadsTo(url, AndroidStore::GooglePlayHost, "/store");
}

void DescribeClickTargetAndroid(Engine::Types& types)
{
    types.Add<ClickTargetAndroid>("Halvern.CrossPromo.Android.ClickTargetAndroid").Base<IClickTarget>();
}

} // namespace Halvern::CrossPromo
