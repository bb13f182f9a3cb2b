#pragma once

#include "CrossPromo/Interface/WaterfallEntry.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// One creative as a queue holds it, with the variant that is shown next. Queues, downloads and displayed ads share it.
struct AdData : WaterfallEntry {
    static constexpr const char* AssetIdParam = "af_ad_id";
    static constexpr const char* AssetUnitFormatParam = "af_ad";

    static std::shared_ptr<AdData> FromWaterfallEntry(WaterfallEntry entry);

    int ContentIndex = 0;

    Content* CurrentContent(); // None without contents.
    const Content* CurrentContent() const { return const_cast<AdData*>(this)->CurrentContent(); }
    void RotateContent();

    // None when the current content has no such file.
    const Asset* HtmlAsset() const;
    const Asset* VideoAsset() const;
    // Empty without the file, and the local ones until it has been downloaded.
    std::string RemoteHostAssetUrl() const { return HtmlAsset() ? HtmlAsset()->RemoteUri : ""; }
    std::string LocalHostAssetUrl() const { return HtmlAsset() ? HtmlAsset()->LocalUri : ""; }
    std::string RemoteContentAssetUrl() const { return VideoAsset() ? VideoAsset()->RemoteUri : ""; }
    std::string LocalContentAssetUrl() const { return VideoAsset() ? VideoAsset()->LocalUri : ""; }
    // Nothing is left to download.
    bool HostAssetReady() const { return !HtmlAsset() || HtmlAsset()->IsReady(); }
    bool ContentAssetReady() const { return !VideoAsset() || VideoAsset()->IsReady(); }

    bool IsSplit() const { return CurrentContent() && CurrentContent()->IsSplitAd(); }
    bool IsMoreGames() const { return CurrentContent() && CurrentContent()->IsMoreGames(); }

    // What names the video to those who count, to be put behind an address that has a query.
    std::string AdditionalAssetParams() const;
    std::vector<std::string> ClickUrls() const { return WithAssetParams(clickUrls); }
    std::vector<std::string> ImpressionUrls() const { return WithAssetParams(impressionUrls); }

private:
    std::vector<std::string> WithAssetParams(std::vector<std::string> urls) const;
};

} // namespace Halvern::CrossPromo
