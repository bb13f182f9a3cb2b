/*
 * Sorts waterfall entries into one queue per placement and answers for a placement from its queue.
 * SetWaterfallsData fills the queues and starts their downloads. Asking whether an ad is available
 * runs the same search as fetching one, so it also renews downloads and can move the queue's
 * position.
 */
#include "CrossPromo/Queues/AdUnitControllerBase.h"

#include "Core/Exceptions/Exceptions.h"
#include "CrossPromo/CrossPromoService.h"

#include <algorithm>
#include <stdexcept>

namespace Halvern::CrossPromo {

AdUnitControllerBase::AdUnitControllerBase(CrossPromoService& service, AdUnit adUnit, Needs needs)
    : service(service)
    , adUnit(adUnit)
    , needs(needs)
{
}

std::string AdUnitControllerBase::DefaultPlacement() const
{
    const AdUnitConfiguration* configuration = service.GetAdUnitConfiguration(adUnit);
    return configuration ? configuration->defaultPlacementIdentifier : "";
}

void AdUnitControllerBase::SetWaterfallsData(const std::vector<WaterfallEntry>& entries)
{
    for (const WaterfallEntry& entry : entries) {
        // Only the first entry of a placement creates its queue; later ones, also from a later
        // call, are appended to it.
        AdQueue& queue = queues.try_emplace(entry.targetPlacement, service, entry.targetPlacement).first->second;
        queue.Add(AdData::FromWaterfallEntry(entry));
    }
    const AdUnitConfiguration* configuration = service.GetAdUnitConfiguration(adUnit);
    const int inAdvance = std::max(configuration ? configuration->adsDownloadedInAdvance : 1, 1);
    // Only after all entries are in, since the offline queue takes its full size as the number to
    // keep ready. The others keep at least 1, even when the configuration says 0.
    for (auto& [placement, queue] : queues)
        queue.StartDownloadingAssets(placement == CrossPromoConfigNode::OfflineQueueName ? queue.Size() : inAdvance);
    isAvailable = true;
}

bool AdUnitControllerBase::IsAdAvailableForPlacement(const std::string& placement)
{
    return FindNext(placement) != nullptr;
}

void AdUnitControllerBase::AdvanceQueue(const std::string& placement)
{
    if (placement.empty())
        return Exceptions::Throw(std::invalid_argument("A queue can only advance for a placement: placement"));
    if (AdQueue* queue = FindQueue(placement))
        queue->Advance();
}

AdQueue* AdUnitControllerBase::FindQueue(const std::string& placement)
{
    auto found = queues.find(placement);
    // An unknown placement shares the default one's queue, and so its position too.
    if (found == queues.end())
        found = queues.find(DefaultPlacement());
    return found == queues.end() ? nullptr : &found->second;
}

std::shared_ptr<AdData> AdUnitControllerBase::FindNext(const std::string& placement)
{
    AdQueue* queue = FindQueue(placement);
    return queue ? queue->GetNextReadyQueueElement(needs.page, needs.video) : nullptr;
}

} // namespace Halvern::CrossPromo
