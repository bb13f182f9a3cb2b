/*
 * Declares the record of a shown ad, which impression and click targets can take as an IAdInfo. It
 * joins two bases: WaterfallEntry brings the stored fields of the ad, and IAdInfo the accessors
 * through which others read them. What happens to the ad afterwards is kept in marks that start
 * out as false and change through the setters.
 */
#pragma once

#include "CrossPromo/Interface/IAdInfo.h"
#include "CrossPromo/Interface/WaterfallEntry.h"
#include "CrossPromo/Tracking/TrackingEvents.h"

#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::CrossPromo {

// Named only, which is enough for the shared pointer below and keeps the definition out of this
// header.
struct AdData;

// The facts of an ad as they were when it was shown. Copies share the tracking events alone: a mark on one copy does
// not show on another.
struct DisplayedAdInfo final : IAdInfo, WaterfallEntry {
    // adData must not be null, as its fields are read at once.
    static DisplayedAdInfo FromAdData(const std::shared_ptr<AdData>& adData, const std::string& placement);

    std::string placementIdentifier;
    std::vector<std::string> clickTrackingUrls; // These two count only without tracking events.
    std::vector<std::string> impressionTrackingUrls;
    // Holds the ad data as well, so a record that is kept for long keeps that data alive with it.
    std::shared_ptr<CrossPromo::TrackingEvents> trackingEvents; // May be none.
    // ClickTargetWeb, for one, leaves out the tracking addresses when this is true. FromAdData
    // does not carry such marks over.
    bool alreadyClicked = false;
    bool alreadyImpressed = false;
    std::set<std::string> alreadyClickedSplit;
    std::string additionalAssetParams;
    std::string schemaUri;
    bool isInstalled = false;
    bool isSplitAd = false;
    bool isMoreGames = false;

    // This and the other accessors that return a reference point into the record, so a caller must
    // keep it alive while using the result.
    const std::set<std::string>& AlreadyClickedSplit() const override { return alreadyClickedSplit; }
    bool IsInstalled() const override { return isInstalled; }
    void SetIsInstalled(bool value) override { isInstalled = value; }
    const std::string& WebUrl() const override { return webUrl; }
    const std::string& StoreUrl() const override { return storeUrl; }
    // By value, because the tracking events may build the list during the call.
    std::vector<std::string> Clicks() const override;
    std::vector<std::string> Impressions() const override;
    bool AlreadyClicked() const override { return alreadyClicked; }
    void SetAlreadyClicked(bool value) override { alreadyClicked = value; }
    // Within this struct the method hides the class of the same name, hence the CrossPromo:: in
    // the field's type. Callers must be ready for null.
    std::shared_ptr<ITrackingEvents> TrackingEvents() const override { return trackingEvents; }
    const std::string& PlacementIdentifier() const override { return placementIdentifier; }
    const std::string& AppStoreId() const override { return appStoreId; }
    const std::string& SchemaUri() const override { return schemaUri; }
    void SetSchemaUri(std::string value) override { schemaUri = std::move(value); }
    bool AlreadyImpressed() const override { return alreadyImpressed; }
    void SetAlreadyImpressed(bool value) override { alreadyImpressed = value; }
    // Stored under another name: this is the internalId of the waterfall entry.
    const std::string& PromotedAppId() const override { return internalId; }
    const std::string& BundleId() const override { return bundleId; }
    const std::string& VendorBundleId() const override { return vendorBundleId; }
    const std::string& UtmSource() const override { return utmSource; }
    const std::string& AppStoreProductPageId() const override { return appStoreProductPageId; }
    const std::string& DirectClickLink() const override { return directClickLink; }
    const std::string& Deeplink() const override { return deeplink; }

    // All fields, for logs.
    std::string ToString() const;
};

} // namespace Halvern::CrossPromo
