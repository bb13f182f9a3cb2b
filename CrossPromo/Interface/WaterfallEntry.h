#pragma once

#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "CrossPromo/Interface/Content.h"

#include <map>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// One creative of a queue, as the waterfall source hands it to the controller of its ad unit. Texts that the server
// does not give are empty.
struct WaterfallEntry {
    std::string internalId;      // Of the promoted game.
    std::string targetPlacement; // The queue that it belongs to.
    std::string hostAssetUrl;    // These two count only without contents.
    std::map<std::string, std::string> contentAssetsUrl;
    std::vector<Content> contents; // Variants, shown in turn.
    std::string displayName;       // Of the promoted game.
    std::string creationId;        // Of a banner: the address of its page.
    std::string mediaType;
    std::string appStoreProductPageId;
    std::string appStoreId;
    std::string alternativeClickUrl;
    std::string bundleId;       // The promoted game's package name.
    std::string vendorBundleId; // Package name of the store that opens its page.
    bool useDefaultPage = false;
    std::string storeUrl;
    std::string webUrl;
    std::string utmSource; // Added to store links.
    std::vector<std::string> impressionUrls;
    std::vector<std::string> clickUrls; // Called in the background.
    AdUnit adUnit = AdUnit::EmbeddedSquare;
    std::string campaignId;
    std::string creativeId;
    std::string creativeName;
    bool ignoreWhitelist = false; // Show it even to those who have the game.
    std::string directClickLink;  // Opened for the user on a click, before the store.
    std::string deeplink;         // Into the promoted game.
};

} // namespace Halvern::CrossPromo
