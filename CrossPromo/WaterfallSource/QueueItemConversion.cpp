/*
 * Turns one item of a server's queue into the entry that can be shown, or into none with a line in
 * the log. ConvertToWaterfallEntry first has ContentsOf choose files by comparing each asset's
 * format name with those that suit the ad unit; fullscreen units go through FullscreenContents,
 * which also looks at the screen. It then picks the store target, and last adds the links and
 * tracking addresses. An item is dropped as a whole at the first check that it fails.
 */
#include "CrossPromo/WaterfallSource/QueueItemConversion.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "CrossPromo/WaterfallSource/CrossPromoWaterfallSourceConfigNode.h"
#include "CrossPromo/WaterfallSource/CrossPromoWaterfallSourceUtils.h"
#include "Engine/Display/Display.h"

#include <algorithm>
#include <initializer_list>

namespace Halvern::CrossPromo {
namespace {

namespace Utils = CrossPromoWaterfallSourceUtils;

constexpr const char* LogPreamble = "[CPWaterfallSource]";

// Compared letter by letter with adUnitFormat from the server, so an asset with any other spelling
// is passed over.
constexpr const char* EmbeddedVideoFormat = "hdEmbeddedFormat";
constexpr const char* HdBannerFormat = "hdBannerFormat";
constexpr const char* SdBannerFormat = "sdBannerFormat";
constexpr const char* GifInteractiveIconsFormat = "gifInteractiveIconFormat";
constexpr const char* BigInteractiveIconsFormat = "bigInteractiveIconsFormat";
constexpr const char* SmallInteractiveIconsFormat = "smallInteractiveIconsFormat";

// The landscape names are tried first on a wide screen, with the plain ones to fall back on. An
// upright screen uses the plain ones alone.
struct FullscreenFormats {
    const char* html;
    const char* video;
    const char* htmlLandscape;
    const char* videoLandscape;
};
constexpr FullscreenFormats InterstitialFormats{"htmlInterstitialFormat", "videoInterstitialFormat",
    "htmlInterstitialFormatLandscape", "videoInterstitialFormatLandscape"};
constexpr FullscreenFormats RewardedFormats{
    "htmlRewardedFormat", "videoRewardedFormat", "htmlRewardedFormatLandscape", "videoRewardedFormatLandscape"};

// All of the first format that the item has.
std::vector<Asset> FilesOf(const QueueItem& item, std::initializer_list<const char*> formats)
{
    std::vector<Asset> files;
    for (const char* format : formats) {
        for (const QueueAsset& asset : item.assets) {
            if (asset.adUnitFormat == format)
                files.push_back(Utils::CreateFromQueueModel(asset));
        }
        // Formats are not mixed: an item with one HD and three SD banners gives just the HD one.
        // The order of the list is therefore the order of preference.
        if (!files.empty())
            break;
    }
    return files;
}

std::vector<Content> FullscreenContents(const QueueItem& item, AdUnit adUnit)
{
    const FullscreenFormats& formats = adUnit == AdUnit::Interstitial ? InterstitialFormats : RewardedFormats;
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    // A square screen counts as upright.
    const bool isLandscape = screen.width > screen.height;
    // Pages and videos fall back separately, so a landscape page can be paired with a video of the
    // plain format.
    const auto pages =
        isLandscape ? FilesOf(item, {formats.htmlLandscape, formats.html}) : FilesOf(item, {formats.html});
    const auto videos =
        isLandscape ? FilesOf(item, {formats.videoLandscape, formats.video}) : FilesOf(item, {formats.video});

    std::vector<Content> contents;
    // Pairs by position in the item's asset list. Three pages and two videos give two contents,
    // and the third page is left out unless one of the loops below takes it.
    for (std::size_t i = 0; i < std::min(pages.size(), videos.size()); i++)
        contents.push_back({pages[i], videos[i]});
    // A split-screen page needs no video. It is added on its own even if it already stands in a
    // pair above.
    for (const Asset& page : pages) {
        if (page.AssetInfo->isSplitScreen)
            contents.push_back({.HtmlAsset = page});
    }
    // A separate loop, so that these pages come after all others in the list.
    for (const Asset& page : pages) {
        if (adUnit == AdUnit::Interstitial && page.AssetInfo->isMoreGames)
            contents.push_back({.HtmlAsset = page});
    }
    return contents;
}

std::vector<Content> ContentsOf(const QueueItem& item, AdUnit adUnit, const std::string& container)
{
    std::vector<Content> contents;
    // Makes one content per file, all with the same page: the configured container for banners and
    // icons, none for the embedded video.
    const auto addEach = [&](const std::vector<Asset>& files, const std::optional<Asset>& page) {
        for (const Asset& file : files)
            contents.push_back({page, file});
    };
    switch (adUnit) {
    case AdUnit::EmbeddedSquare:
        addEach(FilesOf(item, {EmbeddedVideoFormat}), {});
        break;
    case AdUnit::Banner:
        addEach(FilesOf(item, {HdBannerFormat, SdBannerFormat}), Asset{.RemoteUri = container});
        break;
    case AdUnit::InteractiveIcon:
        addEach(FilesOf(item, {GifInteractiveIconsFormat, BigInteractiveIconsFormat, SmallInteractiveIconsFormat}),
            Asset{.RemoteUri = container});
        break;
    case AdUnit::Interstitial:
    case AdUnit::Rewarded:
        return FullscreenContents(item, adUnit);
    // Gives no contents, so ConvertToWaterfallEntry turns down an item for this unit.
    case AdUnit::MoreGames:
        break;
    }
    return contents;
}

void TakeAnalytics(const CrossPromoAnalytics& analytics, WaterfallEntry& entry)
{
    for (const auto& impression : analytics.onImpression)
        entry.impressionUrls.push_back(impression.uri);
    // Clicks that open in the foreground are not added to clickUrls; the first becomes the direct
    // link. With A in the background and B and C in the foreground, clickUrls holds A, the link is
    // B, and C is dropped.
    for (const auto& click : analytics.onClick) {
        if (!click.openInForeground)
            entry.clickUrls.push_back(click.uri);
        else if (entry.directClickLink.empty())
            entry.directClickLink = click.uri;
    }
}

} // namespace

std::optional<WaterfallEntry> ConvertToWaterfallEntry(
    const std::optional<QueueItem>& item, AdUnit adUnit, const std::string& campaignId, const std::string& queueName)
{
    if (!item) {
        Log::WarningFormat("{0} Malformed ad during processing. Queue returned missing element.", LogPreamble);
        return std::nullopt;
    }
    if (item->assets.empty()) {
        Log::WarningFormat("{0} Malformed ad during processing id: {1}. The ad does not contain assets, therefore it "
                           "cannot be displayed and will be skipped.",
            LogPreamble, item->productId);
        return std::nullopt;
    }
    const std::string container =
        Core::Config().GetConfigNode<CrossPromoWaterfallSourceConfigNode>()->bannerHtmlContainer;
    WaterfallEntry entry{.targetPlacement = queueName,
        .contents = ContentsOf(*item, adUnit, container),
        .displayName = item->productName,
        .creationId = adUnit == AdUnit::Banner ? container : "",
        .mediaType = "app",
        .adUnit = adUnit,
        .campaignId = campaignId,
        .creativeId = item->creativeId,
        .creativeName = item->creativeName,
        .deeplink = item->deeplink};
    // Must stay ahead of the validity check, because all_of is true for an empty list.
    if (entry.contents.empty()) {
        Log::WarningFormat("{0} The entry does not have video content! The entry will be skipped. ProductName: {1}. "
                           "ProductId: {2} ",
            LogPreamble, item->productName, item->productId);
        return std::nullopt;
    }
    // One malformed content is enough to drop the entry, even if the others could be shown.
    if (!std::ranges::all_of(entry.contents, &Content::IsValid)) {
        Log::WarningFormat(
            "{0} The entry has malformed data. The entry will be skipped. ProductName: {1}. ProductId: {2}",
            LogPreamble, item->productName, item->productId);
        return std::nullopt;
    }

    // The target is tested before it is read below; an item without a store target for this device
    // ends here.
    const auto [target, vendorBundleId] = Utils::GetAndroidStoreTarget(item->clickTargets, LogPreamble);
    if (!target) {
        Log::ErrorFormat(
            "{0} There is missing a click target. The entry will be skipped! ProductName: {1}. ProductId: {2}",
            LogPreamble, item->productName, item->productId);
        return std::nullopt;
    }
    // Both identifiers come from the store target and not from the item's productId.
    entry.internalId = entry.bundleId = target->bundleId;
    entry.vendorBundleId = vendorBundleId;
    entry.useDefaultPage = target->useDefaultPage;
    entry.storeUrl = target->url;
    // Without a source from the server, DefaultUtm takes its place, so utmSource is not left
    // empty.
    entry.utmSource = target->utmSource.empty() ? DefaultUtm : target->utmSource;
    entry.ignoreWhitelist = target->ignoreWhitelist;
    // The App Store and web targets are optional extras: without them their fields keep their
    // defaults and the entry is still valid.
    if (item->clickTargets.appStore)
        entry.appStoreProductPageId = item->clickTargets.appStore->productPageId;
    if (item->clickTargets.web)
        entry.webUrl = item->clickTargets.web->url;
    if (item->analytics)
        TakeAnalytics(*item->analytics, entry);
    return entry;
}

} // namespace Halvern::CrossPromo
