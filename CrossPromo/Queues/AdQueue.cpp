/*
 * Serves the creatives of one placement in turn and asks for their files ahead of time. A request
 * for the next ad first renews the downloads from the current position on, then looks for one that
 * is ready, beginning with those passed over earlier. The position and the passed-over list are
 * indices into the queue, which stay valid because creatives are only appended. Nothing is asked
 * for until StartDownloadingAssets has set how many to keep ahead.
 */
#include "CrossPromo/Queues/AdQueue.h"

#include "Core/Logging/Log.h"
#include "CrossPromo/CrossPromoService.h"

#include <algorithm>

namespace Halvern::CrossPromo {
namespace {

constexpr int DownloadPriority = 2;

bool HasAddress(const Asset* asset)
{
    return asset && !asset->RemoteUri.empty();
}

} // namespace

AdQueue::AdQueue(CrossPromoService& service, std::string placementId)
    : service(service)
    , placementId(std::move(placementId))
{
}

AdQueue::Readiness AdQueue::ReadinessOf(int index, bool requireHostContent, bool requireAssetContent) const
{
    const AdData& data = *queue[index];
    if ((requireHostContent && !HasAddress(data.HtmlAsset())) || (requireAssetContent && !HasAddress(data.VideoAsset()))
        || !service.CanShowAd(data))
        return Readiness::Unfit;
    return data.ContentAssetReady() && data.HostAssetReady() ? Readiness::Ready : Readiness::Waiting;
}

std::shared_ptr<AdData> AdQueue::GetNextReadyQueueElement(bool requireHostContent, bool requireAssetContent)
{
    QueueNextAdForDownload();
    const auto readiness = [&](int index) { return ReadinessOf(index, requireHostContent, requireAssetContent); };
    // Until one has been ready, the search ends here: the position stays put and none is marked as
    // passed over. Once set, the flag spares this scan.
    for (int i = 0; i < Size() && !isAnyAdReady; i++)
        isAnyAdReady = readiness(i) == Readiness::Ready;
    if (!isAnyAdReady)
        return nullptr;

    // Advance does not wrap: after the last of 3 the position is 3, which becomes 0 here.
    if (currentAdIndex >= Size())
        currentAdIndex = 0;
    const auto nowReady =
        std::ranges::find_if(notReadyElements, [&](int index) { return readiness(index) == Readiness::Ready; });
    if (nowReady != notReadyElements.end()) {
        const int index = *nowReady;
        notReadyElements.erase(nowReady);
        Log::InfoFormat("[CP] Next ad is ready at {0} of {1}", index + 1, Size());
        return queue[index];
    }

    // One full round at most. With 3 creatives and position 1, where 1 waits, 2 is unfit and 0 is
    // ready, 1 is remembered, 2 is not, and 0 is served with the position left on it.
    for (int step = 0; step < Size(); step++) {
        if (std::ranges::find(notReadyElements, currentAdIndex) == notReadyElements.end()) {
            const Readiness current = readiness(currentAdIndex);
            if (current == Readiness::Ready)
                return queue[currentAdIndex];
            if (current == Readiness::Waiting)
                notReadyElements.push_back(currentAdIndex);
        }
        MoveOn();
    }
    return nullptr;
}

void AdQueue::Advance()
{
    if (currentAdIndex < Size())
        queue[currentAdIndex]->RotateContent();
    currentAdIndex++;
    QueueNextAdForDownload();
}

void AdQueue::StartDownloadingAssets(int adsDownloadedInAdvance)
{
    Log::InfoFormat("[CP] Starting assets prewarm for placement {0}", placementId);
    adsInAdvance = adsDownloadedInAdvance;
    QueueNextAdForDownload();
}

void AdQueue::QueueNextAdForDownload()
{
    int count = 0;
    for (int step = 0; step < Size() && count < adsInAdvance; step++) {
        const std::shared_ptr<AdData>& data = queue[(currentAdIndex + step) % Size()];
        if (service.CanShowAd(*data) && AreFilesExpected(data))
            count++;
    }
}

bool AdQueue::AreFilesExpected(const std::shared_ptr<AdData>& data)
{
    AssetsDownloadManager& downloads = service.AssetsDownloadManager();
    const auto isExpected = [&](bool isReady, const std::string& address) {
        return isReady || downloads.QueueAssetDownload(address, data, DownloadPriority);
    };
    // Evaluated before the return, so that && cannot skip the request for the content when the
    // host file is refused.
    const bool isContentExpected = isExpected(data->ContentAssetReady(), data->RemoteContentAssetUrl());
    return isExpected(data->HostAssetReady(), data->RemoteHostAssetUrl()) && isContentExpected;
}

} // namespace Halvern::CrossPromo
