/*
 * Feeds the banner queues with entries that aren't films, makes banners from them and passes the
 * plug-in's events on to the banner concerned. GetAdForPlacement files each banner under its id,
 * and HandleAdEvent looks it up there; a shared pointer in that map keeps it alive, even when the
 * game has let go, until unloaded arrives.
 */
#include "CrossPromo/WebViews/BannerController.h"

#include "Core/Text/TextUtility.h"

#include <algorithm>

namespace Halvern::CrossPromo {
namespace {

bool IsFilm(const std::string& address)
{
    return address.ends_with(".mp4");
}

// Takes the films out. False when nothing is left.
bool KeepPictures(WaterfallEntry& entry)
{
    if (entry.contents.empty()) {
        const auto video = entry.contentAssetsUrl.find(Content::VideoAssetKey);
        // An entry without a list of contents is judged by its video asset alone; having none
        // counts as a picture.
        return video == entry.contentAssetsUrl.end() || !IsFilm(video->second);
    }
    // Of three contents with one .mp4, two remain and the entry stays; if the .mp4 was the sole
    // one, the entry goes. A content without a VideoAsset is kept.
    std::erase_if(entry.contents,
        [](const Content& content) { return content.VideoAsset && IsFilm(content.VideoAsset->RemoteUri); });
    return !entry.contents.empty();
}

} // namespace

void BannerController::SetWaterfallsData(const std::vector<WaterfallEntry>& entries)
{
    std::vector<WaterfallEntry> fitting = entries;
    std::erase_if(fitting, [](WaterfallEntry& entry) { return !KeepPictures(entry); });
    AdUnitControllerBase::SetWaterfallsData(fitting);
}

std::shared_ptr<IAd> BannerController::GetAdForPlacement(const std::string& placement)
{
    const auto data = FindNext(placement);
    if (!data)
        return nullptr;
    const auto banner = std::make_shared<Banner>(data, placement);
    banners[banner->Identifier()] = banner;
    Log::InfoFormat("[CP] Add banner id to banners. Id: {0}.", banner->Identifier());
    Log::InfoFormat(
        "[CP] Created banner ad with content at index {0} out of {1}.", data->ContentIndex + 1, data->contents.size());
    return banner;
}

void BannerController::HandleAdEvent(const std::string& adId, const std::string& eventId, const std::string& data)
{
    Log::InfoFormat("[CP] Native callback from banner ad. adId: {0}, eventId: {1}, data: {2}.", adId, eventId, data);
    const auto found = banners.find(adId);
    const auto banner = found == banners.end() ? nullptr : found->second;
    if (eventId == "click") {
        if (!banner)
            return Log::ErrorFormat("[CP] Couldn't match banner on click event! Id: {0}.", adId);
        banner->Click();
    } else if (eventId == "hidden") {
        Log::InfoFormat("[CP] Banner with id {0} hidden.", adId);
    } else if (eventId == "override") {
        Log::Warning("[CP] You've shown another banner w/o properly destroying previous banner.");
        if (!banner)
            return Log::WarningFormat("[CP] Couldn't match banner on overriden event! Id: {0}.", adId);
        // Set by hand, as Destroy would send UnloadBanner, which names no id and so could hit the
        // banner that has just taken over. The map keeps this one until unloaded.
        banner->isDestroyed = true; // The plug-in has let go of it by itself.
    } else if (eventId == "unloaded") {
        if (!banner)
            return Log::WarningFormat("[CP] Couldn't match banner on unload event! Id: {0}.", adId);
        Log::InfoFormat("[CP] Remove banner from banners. Id: {0}.", adId);
        banners.erase(found);
    } else if (eventId == "shown") {
        if (!banner)
            return Log::ErrorFormat("[CP] Couldn't match banner on shown event! Id: {0}.", adId);
        // Data that can't be read as a bool counts as a failure, which also destroys the banner.
        banner->OnBannerExecuted(Utility::TextUtility::ParseBool(data).value_or(false));
    } else {
        Log::ErrorFormat("[CP] Unrecognized ad event {0} for banner with id {1} and data: {2}.", eventId, adId, data);
    }
}

} // namespace Halvern::CrossPromo
