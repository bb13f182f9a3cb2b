/*
 * Turns the data of an ad into the record that goes with it once it is shown, and answers which
 * tracking addresses to call. FromAdData copies the fields and attaches the tracking events.
 * Clicks and Impressions ask those events first and fall back to the copied lists when there are
 * none.
 */
#include "CrossPromo/Tracking/DisplayedAdInfo.h"

#include "Core/Logging/Format.h"
#include "CrossPromo/Queues/AdData.h"

#include <fmt/ranges.h>

namespace Halvern::CrossPromo {

DisplayedAdInfo DisplayedAdInfo::FromAdData(const std::shared_ptr<AdData>& adData, const std::string& placement)
{
    DisplayedAdInfo info;
    // Copies the whole WaterfallEntry part at once, which brings fields such as webUrl and
    // bundleId. The members that DisplayedAdInfo declares itself are set below or keep their
    // defaults.
    static_cast<WaterfallEntry&>(info) = *adData;
    info.placementIdentifier = placement;
    info.clickTrackingUrls = adData->ClickUrls();
    info.impressionTrackingUrls = adData->ImpressionUrls();
    // The events hold adData itself, not the two lists copied above.
    info.trackingEvents = CrossPromo::TrackingEvents::ForAd(adData);
    info.isSplitAd = adData->IsSplit();
    info.isMoreGames = adData->IsMoreGames();
    return info;
}

std::vector<std::string> DisplayedAdInfo::Clicks() const
{
    // Worked out anew at each call, so a parameter that was added to the tracking events in the
    // meantime appears in the addresses.
    return trackingEvents ? trackingEvents->Clicks() : clickTrackingUrls;
}

std::vector<std::string> DisplayedAdInfo::Impressions() const
{
    return trackingEvents ? trackingEvents->Impressions() : impressionTrackingUrls;
}

std::string DisplayedAdInfo::ToString() const
{
    std::string text;
    // Picks the form by the field's type: an empty text becomes "(null)", a flag is written
    // plainly, and lists and sets are joined, so the addresses a and b give "clickTrackingUrls [
    // a, b], ".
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
    add("promotedAppId", internalId);
    add("promotedAppName", displayName);
    add("clickTrackingUrls", clickTrackingUrls);
    add("impressionTrackingUrls", impressionTrackingUrls);
    add("directClickLink", directClickLink);
    add("deeplink", deeplink);
    add("promotedMediaType", mediaType);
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
    // Each entry brings its own ", ", so the text ends with one too.
    return text;
}

} // namespace Halvern::CrossPromo
