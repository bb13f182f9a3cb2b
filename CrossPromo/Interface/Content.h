#pragma once

#include <optional>
#include <string>

namespace Halvern::CrossPromo {

// What the server says about a file.
struct AssetInfo {
    std::string adUnitFormat;
    std::string assetId;
    std::string originalName; // As the publisher uploaded it.
    std::string size;
    bool isSplitScreen = false; // The page shows several games side by side.
    bool isMoreGames = false;   // The page lists games.
};

// One file of a creative.
struct Asset {
    std::string RemoteUri;
    std::string LocalUri; // Empty until it has been downloaded.
    std::optional<CrossPromo::AssetInfo> AssetInfo;

    // Nothing to fetch, or fetched.
    bool IsReady() const { return RemoteUri.empty() || !LocalUri.empty(); }
};

// One variant of a creative: a page, a video, or a page that plays the video.
struct Content {
    static constexpr const char* VideoAssetKey = "video"; // Where files are listed by name.

    std::optional<Asset> HtmlAsset;
    std::optional<Asset> VideoAsset;

    bool IsSplitAd() const { return HtmlAsset && HtmlAsset->AssetInfo && HtmlAsset->AssetInfo->isSplitScreen; }
    bool IsMoreGames() const { return HtmlAsset && HtmlAsset->AssetInfo && HtmlAsset->AssetInfo->isMoreGames; }
    // Has the addresses that its kind needs: a page of several games needs no video.
    bool IsValid() const
    {
        const bool hasPage = HtmlAsset && !HtmlAsset->RemoteUri.empty();
        if (hasPage && (IsSplitAd() || IsMoreGames()))
            return true;
        return VideoAsset && !VideoAsset->RemoteUri.empty() && (hasPage || !HtmlAsset);
    }
};

} // namespace Halvern::CrossPromo
