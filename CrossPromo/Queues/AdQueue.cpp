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
    const auto readiness = [&](int index) { return ReadinessOf(index, requireHostContent, requireAssetContent); };
    for (int i = 0; i < Size() && !isAnyAdReady; i++)
        isAnyAdReady = readiness(i) == Readiness::Ready;
    if (!isAnyAdReady)
        return nullptr;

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

    for (int step = 0; step < Size(); step++) {
        if (std::ranges::find(notReadyElements, currentAdIndex) == notReadyElements.end()) {
            const Readiness current = readiness(currentAdIndex);
            if (current == Readiness::Ready)
                return queue[currentAdIndex];
            if (current == Readiness::Waiting)
                notReadyElements.push_back(currentAdIndex);
            MoveOn();
            QueueNextAdForDownload();
        } else {
            MoveOn();
        }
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
    for (int i = 0; i < std::min(adsDownloadedInAdvance, Size()); i++)
        QueueNextAdForDownload();
}

void AdQueue::QueueNextAdForDownload()
{
    for (int step = 0; step < Size(); step++) {
        const std::shared_ptr<AdData>& data = queue[(currentAdIndex + step) % Size()];
        if (!service.CanShowAd(*data) || (data->ContentAssetReady() && data->HostAssetReady()))
            continue;
        AssetsDownloadManager& downloads = service.AssetsDownloadManager();
        if (!data->ContentAssetReady())
            downloads.QueueAssetDownload(data->RemoteContentAssetUrl(), data, DownloadPriority);
        if (!data->HostAssetReady())
            downloads.QueueAssetDownload(data->RemoteHostAssetUrl(), data, DownloadPriority);
        return;
    }
}

} // namespace Halvern::CrossPromo
