/*
 * Hands out full-screen ads from the placement's queue and routes the plug-in's events to them by
 * id. An ad enters activeAds when made and leaves it on hidden; displayedAd names the one on
 * screen, set by a successful shown and cleared by hidden or a failure. Events for an id that
 * isn't in the map end in a warning.
 */
#include "CrossPromo/WebViews/FullscreenAdController.h"

#include "Core/Text/TextUtility.h"

namespace Halvern::CrossPromo {

std::shared_ptr<IAd> FullscreenAdController::GetAdForPlacement(const std::string& placement)
{
    // Looked up for the log and to tell a missing queue from one with nothing ready; FindNext
    // searches by placement itself.
    AdQueue* queue = FindQueue(placement);
    if (!queue) {
        Log::InfoFormat("[CP] No waterfall queue for {0}.", placement);
        return nullptr;
    }
    Log::InfoFormat("[CP] Queue size for {0} is {1}.", placement, queue->Size());
    const auto data = FindNext(placement);
    if (!data) {
        Log::InfoFormat("[CP] GetNextReadyQueueElement returned null, placement = {0}.", placement);
        return nullptr;
    }
    const auto ad = MakeAd(data, placement);
    activeAds[ad->Identifier()] = ad;
    Log::InfoFormat("[CP] Created {0} ad with content at index {1} out of {2}.", kind.name, data->ContentIndex + 1,
        data->contents.size());
    return ad;
}

void FullscreenAdController::HandleAdEvent(const std::string& adId, const std::string& eventId, const std::string& data)
{
    // Unreadable data counts as false: a hidden ad then gives no reward, and a shown one has
    // failed.
    const bool isTrue = Utility::TextUtility::ParseBool(data).value_or(false);
    if (eventId == "click")
        OnAdClicked(adId, data);
    else if (eventId == "hidden" || eventId == "OnAdHidden")
        OnAdHidden(adId, isTrue);
    else if (eventId == "impression")
        OnAdImpress(adId, data);
    else if (eventId == "shown")
        OnAdExecuted(adId, isTrue);
    else
        Log::ErrorFormat(
            "[CP] Unrecognized ad event {0} for {1} with id {2} and data: {3}.", eventId, kind.name, adId, data);
}

std::shared_ptr<FullscreenAd> FullscreenAdController::FindAd(const std::string& adId, const char* eventName) const
{
    const auto found = activeAds.find(adId);
    if (found != activeAds.end())
        return found->second;
    Log::WarningFormat("Received {0} event for {1} which is no longer available.", eventName, kind.name);
    return nullptr;
}

void FullscreenAdController::OnAdClicked(const std::string& adId, const std::string& rawData)
{
    const auto ad = FindAd(adId, "a 'clicked'");
    if (!ad)
        return;
    // A bare click concerns the ad as a whole; otherwise the data names one game and its links.
    if (rawData.empty() || rawData == "click")
        return ad->Click();
    if (const auto event = ReadEventData<WebEventData>(rawData))
        ad->Click(event->platformId, event->links);
}

void FullscreenAdController::OnAdHidden(const std::string& adId, bool grantReward)
{
    if (const auto ad = FindAd(adId, "a 'hidden'")) {
        ad->HideWithResult(grantReward);
        activeAds.erase(adId);
        // If another ad has been shown since, its id stays, and the controller goes on reporting
        // an ad on screen.
        if (displayedAd == adId)
            displayedAd.clear();
    }
    // Done for the queues of every placement, and even when the ad was unknown, as the loop stands
    // outside the check.
    for (auto& [placement, queue] : queues)
        queue.QueueNextAdForDownload();
}

void FullscreenAdController::OnAdImpress(const std::string& adId, const std::string& rawData)
{
    const auto ad = FindAd(adId, "a 'impress'");
    const auto event = ad ? ReadEventData<WebAppImpressEvent>(rawData) : nullptr;
    if (!event)
        return;
    for (const WebEventData& game : event->data)
        ad->Impress(game.platformId, game.links);
}

void FullscreenAdController::OnAdExecuted(const std::string& adId, bool success)
{
    const auto ad = FindAd(adId, "an 'executed'");
    if (!ad)
        return;
    ad->OnAdExecuted(success);
    if (success)
        displayedAd = adId;
    else if (displayedAd == adId)
        displayedAd.clear();
}

} // namespace Halvern::CrossPromo
