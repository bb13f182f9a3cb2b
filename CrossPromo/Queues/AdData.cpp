#include "CrossPromo/Queues/AdData.h"

#include "CrossPromo/Android/AndroidStore.h"

#include <optional>

namespace Halvern::CrossPromo {
namespace {

const Asset* AddressOf(const std::optional<Asset>& asset)
{
    return asset ? &*asset : nullptr;
}

} // namespace

std::shared_ptr<AdData> AdData::FromWaterfallEntry(const WaterfallEntry& entry)
{
    auto data = std::make_shared<AdData>(AdData{
        .internalIdentifier = entry.internalId,
        .name = entry.displayName,
        .contents = entry.contents,
        .creationId = entry.creationId,
        .mediaType = entry.mediaType,
        .appStoreProductPageId = entry.appStoreProductPageId,
        .alternativeClickUrl = entry.alternativeClickUrl,
        .bundleId = entry.bundleId,
        .vendorBundleId = entry.vendorBundleId.empty() ? AndroidStore::GooglePlayStoreBundleId : entry.vendorBundleId,
        .appStoreId = entry.appStoreId,
        .useDefaultPage = entry.useDefaultPage,
        .storeUrl = entry.storeUrl,
        .webUrl = entry.webUrl,
        .utmSource = entry.utmSource,
        .campaignId = entry.campaignId,
        .creativeId = entry.creativeId,
        .creativeName = entry.creativeName,
        .ignoreWhitelist = entry.ignoreWhitelist,
        .deeplink = entry.deeplink,
        .directClickLink = entry.directClickLink,
        .impressionUrlsRaw = entry.impressionUrls,
        .clickUrlsRaw = entry.clickUrls,
    });
    if (data->contents.empty() && !entry.contentAssetsUrl.empty()) {
        const auto video = entry.contentAssetsUrl.find(Content::VideoAssetKey);
        data->contents.push_back({.HtmlAsset = Asset{.RemoteUri = entry.hostAssetUrl},
            .VideoAsset = Asset{.RemoteUri = video == entry.contentAssetsUrl.end() ? "" : video->second}});
    }
    return data;
}

Content* AdData::CurrentContent()
{
    return contents.empty() ? nullptr : &contents[ContentIndex];
}

void AdData::RotateContent()
{
    if (!contents.empty())
        ContentIndex = (ContentIndex + 1) % static_cast<int>(contents.size());
}

const Asset* AdData::HtmlAsset() const
{
    return CurrentContent() ? AddressOf(CurrentContent()->HtmlAsset) : nullptr;
}

const Asset* AdData::VideoAsset() const
{
    return CurrentContent() ? AddressOf(CurrentContent()->VideoAsset) : nullptr;
}

std::string AdData::AdditionalAssetParams() const
{
    const Asset* video = VideoAsset();
    if (!video || !video->AssetInfo)
        return {};
    return std::string("&") + AssetIdParam + "=" + video->AssetInfo->assetId + "&" + AssetUnitFormatParam + "="
        + video->AssetInfo->originalName;
}

std::vector<std::string> AdData::WithAssetParams(std::vector<std::string> urls) const
{
    const std::string parameters = AdditionalAssetParams();
    for (std::string& url : urls)
        url += parameters;
    return urls;
}

} // namespace Halvern::CrossPromo
