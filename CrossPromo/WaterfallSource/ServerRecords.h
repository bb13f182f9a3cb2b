#pragma once

#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "CrossPromo/Interface/CrossPromoAnalytics.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

// What goes to the cross-promotion server and comes back, member by member as it stands in the JSON.
namespace Halvern::CrossPromo {

struct CrossPromoScreenResolution { // Pixels.
    std::int32_t width = 0;
    std::int32_t height = 0;
};

struct CrossPromoWaterfallQuery {
    std::string productId; // This application in its store.
    std::optional<std::string> queueName;
    std::string idfa; // The advertising identifier, twice.
    std::optional<std::string> idfv;
    std::string gaid;
    std::string userCountry; // "AT", twice.
    std::string userRegion;
    CrossPromoScreenResolution resolution;
    std::string osType;
    std::optional<std::string> osVersion;
    std::int32_t deviceMemory = 0;
    std::optional<std::string> userAgent;
    std::vector<std::string> supportedClickTargets;
    std::vector<std::string> adUnits;
    std::string deviceModel;
};

struct CrossPromoAppStoreClickTarget {
    std::string url;
    bool useDefaultPage = false;
    std::string appleId;
    std::string productPageId;
    bool ignoreWhitelist = false;
};

struct CrossPromoWebTarget {
    std::string url;
    bool ignoreWhitelist = false;
};

struct CrossPromoAndroidTarget {
    std::string url; // Of the store's page.
    bool useDefaultPage = false;
    std::string bundleId;
    std::string utmSource;
    bool ignoreWhitelist = false; // Show the ad even to those who have the game.
};

// Where a promoted game can be had.
struct CrossPromoClickTarget {
    std::optional<CrossPromoAppStoreClickTarget> appStore;
    std::optional<CrossPromoWebTarget> web;
    std::optional<CrossPromoAndroidTarget> googlePlay;
    std::optional<CrossPromoAndroidTarget> amazonStore;
    std::optional<CrossPromoAndroidTarget> samsungStore;
};

struct QueueAsset {
    std::string url;
    std::string adUnitFormat;
    std::string assetId;
    std::string originalName;
    std::string size;
    bool isSplitScreen = false;
    bool isMoreGames = false;
};

struct QueueItem {
    std::string productName;
    std::string productId;
    std::vector<QueueAsset> assets;
    std::string clickTarget; // Of older servers; never read.
    CrossPromoClickTarget clickTargets;
    std::optional<CrossPromoAnalytics> analytics;
    std::string creativeId;
    std::string creativeName;
    std::string deeplink;
};

struct CrossPromoQueue {
    std::string adUnit;
    std::vector<std::optional<QueueItem>> queue;
    std::optional<SelectorData> selectorData;
};

struct CrossPromoWaterfallResponse {
    std::string productId; // The application that it was made for.
    std::string productName;
    std::string waterfallId;
    std::string queueName;
    std::vector<CrossPromoQueue> queues;
};

struct MoreGamesResponse {
    std::string htmlUrl;
    std::map<std::string, CrossPromoClickTarget> clickTargets; // By game, as are the analytics.
    std::map<std::string, CrossPromoAnalytics> analytics;
};

} // namespace Halvern::CrossPromo
