/*
 * Turns a waterfall entry into the shared creative that queues hold, filling in defaults on the
 * way. ContentIndex selects the variant that the asset getters and the tracking addresses refer
 * to, so RotateContent changes them all together.
 */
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

std::shared_ptr<AdData> AdData::FromWaterfallEntry(WaterfallEntry entry)
{
    auto data = std::make_shared<AdData>(AdData{std::move(entry)});
    if (data->vendorBundleId.empty())
        data->vendorBundleId = AndroidStore::GooglePlayStoreBundleId;
    // An entry that only lists files by name gets a single variant made from them. Without a video
    // in the list its address is empty, and Content::IsValid is then false.
    if (data->contents.empty() && !data->contentAssetsUrl.empty())
        data->contents.push_back({.HtmlAsset = Asset{.RemoteUri = data->hostAssetUrl},
            .VideoAsset = Asset{.RemoteUri = data->contentAssetsUrl[Content::VideoAssetKey]}});
    return data;
}

Content* AdData::CurrentContent()
{
    return contents.empty() ? nullptr : &contents[ContentIndex];
}

void AdData::RotateContent()
{
    // The check also keeps the modulo from dividing by zero. Three variants go 0, 1, 2, 0.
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
    // Asset id 7 with the name clip gives "&af_ad_id=7&af_ad=clip".
    return std::string("&") + AssetIdParam + "=" + video->AssetInfo->assetId + "&" + AssetUnitFormatParam + "="
        + video->AssetInfo->originalName;
}

// Works on a copy, so the parameters never pile up in the stored addresses.
std::vector<std::string> AdData::WithAssetParams(std::vector<std::string> urls) const
{
    const std::string parameters = AdditionalAssetParams();
    for (std::string& url : urls)
        url += parameters;
    return urls;
}

} // namespace Halvern::CrossPromo
