#pragma once

#include "CrossPromo/Queues/AdData.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

class CrossPromoService;

// The creatives of one placement, served in rotation as soon as their files are there. It asks for the files of those
// that come next.
class AdQueue {
public:
    AdQueue(CrossPromoService& service, std::string placementId);

    const std::string& PlacementId() const { return placementId; }
    int Size() const { return static_cast<int>(queue.size()); }
    void Add(std::shared_ptr<AdData> data) { queue.push_back(std::move(data)); }

    // None when none is ready. Those whose page or video is required lack an address for it are passed over, as are
    // games that the device has already. The same one again until Advance, unless an earlier one has become ready.
    std::shared_ptr<AdData> GetNextReadyQueueElement(bool requireHostContent, bool requireAssetContent);
    bool IsNextAdAvailable(bool requireHostContent, bool requireAssetContent)
    {
        return GetNextReadyQueueElement(requireHostContent, requireAssetContent) != nullptr;
    }
    // Past the current one, whose next variant will be shown when its turn comes again.
    void Advance();

    // From now on, the files of as many creatives are kept ready.
    void StartDownloadingAssets(int adsDownloadedInAdvance);
    // Asks for what is missing of these. One whose files have failed is passed over in favour of the next.
    void QueueNextAdForDownload();

private:
    enum class Readiness { Ready, Waiting, Unfit };
    Readiness ReadinessOf(int index, bool requireHostContent, bool requireAssetContent) const;
    bool AreFilesExpected(const std::shared_ptr<AdData>& data); // Or there. Asks for them.
    void MoveOn() { currentAdIndex = (currentAdIndex + 1) % Size(); }

    CrossPromoService& service;
    std::string placementId;
    std::vector<std::shared_ptr<AdData>> queue;
    int adsInAdvance = 0;
    int currentAdIndex = 0;
    std::vector<int> notReadyElements; // Passed over while they waited for files: served as soon as they are there.
    bool isAnyAdReady = false;         // Ever.
};

} // namespace Halvern::CrossPromo
