#include "CrossPromo/Tracking/DisplayedAdInfo.h"

#include "Core/Logging/Format.h"
#include "CrossPromo/Queues/AdData.h"

#include <fmt/ranges.h>

namespace Halvern::CrossPromo {

DisplayedAdInfo DisplayedAdInfo::FromAdData(const std::shared_ptr<AdData>& adData, const std::string& placement)
{
    DisplayedAdInfo info;
    info.placementIdentifier = placement;
    info.creationId = adData->creationId;
    info.promotedAppId = adData->internalIdentifier;
    info.promotedAppName = adData->name;
    info.clickTrackingUrls = adData->ClickUrls();
    info.impressionTrackingUrls = adData->ImpressionUrls();
    info.trackingEvents = CrossPromo::TrackingEvents::ForAd(adData);
    info.directClickLink = adData->directClickLink;
    info.deeplink = adData->deeplink;
    info.promotedMediaType = adData->mediaType;
    info.appStoreProductPageId = adData->appStoreProductPageId;
    info.alternativeClickUrl = adData->alternativeClickUrl;
    info.bundleId = adData->bundleId;
    info.vendorBundleId = adData->vendorBundleId;
    info.appStoreId = adData->appStoreId;
    info.useDefaultPage = adData->useDefaultPage;
    info.storeUrl = adData->storeUrl;
    info.webUrl = adData->webUrl;
    info.utmSource = adData->utmSource;
    info.isSplitAd = adData->IsSplit();
    info.isMoreGames = adData->IsMoreGames();
    info.adData = adData;
    return info;
}

std::vector<std::string> DisplayedAdInfo::Clicks() const
{
    return trackingEvents ? trackingEvents->Clicks() : clickTrackingUrls;
}

std::vector<std::string> DisplayedAdInfo::Impressions() const
{
    return trackingEvents ? trackingEvents->Impressions() : impressionTrackingUrls;
}

std::string DisplayedAdInfo::ToString() const
{
    std::string text;
    const auto add = [&text]<class T>(const char* name, const T& value) {
        if constexpr (std::is_same_v<T, std::string>)
            text += Format("{0}: {1}, ", name, value.empty() ? "(null)" : value);
        else if constexpr (std::is_same_v<T, bool>)
            text += Format("{0}: {1}, ", name, value);
        else
            text += Format("{0} [ {1}], ", name, fmt::to_string(fmt::join(value, ", ")));
    };
    add("placementIdentifier", placementIdentifier);
    add("creationId", creationId);
    add("promotedAppId", promotedAppId);
    add("promotedAppName", promotedAppName);
    add("clickTrackingUrls", clickTrackingUrls);
    add("impressionTrackingUrls", impressionTrackingUrls);
    add("directClickLink", directClickLink);
    add("deeplink", deeplink);
    add("promotedMediaType", promotedMediaType);
    add("appStoreProductPageId", appStoreProductPageId);
    add("alternativeClickUrl", alternativeClickUrl);
    add("bundleId", bundleId);
    add("vendorBundleId", vendorBundleId);
    add("appStoreId", appStoreId);
    add("useDefaultPage", useDefaultPage);
    add("storeUrl", storeUrl);
    add("webUrl", webUrl);
    add("utmSource", utmSource);
    add("alreadyClicked", alreadyClicked);
    add("alreadyImpressed", alreadyImpressed);
    add("alreadyClickedSplit", alreadyClickedSplit);
    add("additionalAssetParams", additionalAssetParams);
    add("schemaUri", schemaUri);
    add("isInstalled", isInstalled);
    add("isSplitAd", isSplitAd);
    add("isMoreGames", isMoreGames);
    return text;
}

} // namespace Halvern::CrossPromo
