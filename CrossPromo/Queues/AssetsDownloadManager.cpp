/*
 * Downloads remote files, with one request shared by the creatives that need the same file, and
 * writes the local address into them. A request enters the queue through QueueAssetDownload, takes
 * one of the limited slots in StartNextDownload, and ends in OnSucceeded or OnFailed, which free
 * the slot. Its record outlives the download: it holds the local address, or the time before which
 * a failed file is not tried again. After a failure while offline, the queue rests until the next
 * call of QueueAssetDownload.
 */
#include "CrossPromo/Queues/AssetsDownloadManager.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "CrossPromo/WaterfallSource/NetworkHandler.h"
#include "CrossPromo/WaterfallSource/PackagedFile.h"
#include "Engine/Base/Clock.h"

#include <algorithm>

namespace Halvern::CrossPromo {
namespace {

constexpr int ResourceVersion = 1;

// In all variants: another one may be the current one by now.
void Deliver(AdData& element, const std::string& remoteUrl, const std::string& localUrl)
{
    for (Content& content : element.contents) {
        for (std::optional<Asset>* asset : {&content.VideoAsset, &content.HtmlAsset}) {
            if (*asset && (*asset)->RemoteUri == remoteUrl)
                (*asset)->LocalUri = localUrl;
        }
    }
}

} // namespace

bool AssetsDownloadManager::QueueAssetDownload(
    const std::string& remoteUrl, const std::shared_ptr<AdData>& element, float priority)
{
    AssetRequest& request = requests[remoteUrl];
    if (std::ranges::find(request.elements, element) == request.elements.end())
        request.elements.push_back(element);
    // A creative that asks after the file has arrived gets the address at once.
    if (!request.localUrl.empty()) {
        Deliver(*element, remoteUrl, request.localUrl);
    } else if (const auto waiting = std::ranges::find(queue, remoteUrl, &Waiting::remoteUrl); waiting != queue.end()) {
        // From 2, a repeat with 2 gives 1 and the next 0.5; a more urgent call with 0.5 against 2
        // gives 0.25.
        waiting->priority = std::min(waiting->priority, priority) / 2;
    } else if (!request.isExpected && Engine::Clock::RealTime() >= request.restEnd) {
        request.isExpected = true;
        queue.push_back({remoteUrl, priority});
    }
    StartNextDownload();
    // Read only now, because the download may have failed within the call above. The reference
    // still holds, as a map keeps its entries in place when others are added.
    return request.isExpected;
}

void AssetsDownloadManager::DropFile(const std::string& localUrl)
{
    const auto found =
        std::ranges::find(requests, localUrl, [](const auto& entry) -> const auto& { return entry.second.localUrl; });
    if (found == requests.end())
        return;
    auto& [remoteUrl, request] = *found;
    request.localUrl.clear();
    LeaveAlone(request);
    for (const std::shared_ptr<AdData>& element : request.elements)
        Deliver(*element, remoteUrl, "");
    if (Assets::IAssetsService* assets = Core::Assets())
        assets->DeleteTemporaryResource(remoteUrl);
}

void AssetsDownloadManager::LeaveAlone(AssetRequest& request)
{
    request.isExpected = false;
    // The first failure gives a rest of 5 seconds, the next 10, then 20. Offline, the rest is set
    // but does not grow. A success does not reset it.
    request.restEnd = Engine::Clock::RealTime() + request.nextRest;
    if (!NetworkHandler::Offline()) // Then it says nothing about the file.
        request.nextRest *= 2;
}

void AssetsDownloadManager::StopAllDownloads()
{
    requests.clear();
    queue.clear();
    // Dropping the old token expires the weak pointers held by running callbacks. They no longer
    // count down, which is why the number of active downloads can go back to 0.
    hearing = std::make_shared<int>();
    activeDownloads = 0;
}

bool AssetsDownloadManager::IsQueued(const std::string& assetUrl) const
{
    return std::ranges::find(queue, assetUrl, &Waiting::remoteUrl) != queue.end();
}

void AssetsDownloadManager::StartNextDownload()
{
    Assets::IAssetsService* assets = Core::Assets();
    if (!assets || activeDownloads >= MaximumActiveDownloads || queue.empty())
        return;
    activeDownloads++;
    const auto next = std::ranges::min_element(queue, {}, &Waiting::priority);
    // A copy, because the erase below ends the entry.
    const std::string remoteUrl = next->remoteUrl;
    queue.erase(next);
    // A packaged file is settled on the spot through the same two methods, so the slot taken above
    // is freed again.
    if (const auto packaged = FindPackagedFile(remoteUrl))
        return packaged->empty() ? OnFailed(remoteUrl, "It does not come with the game.", 0)
                                 : OnSucceeded(remoteUrl, *packaged);

    // The answer may come within this call, or after the end of this object.
    const std::weak_ptr<int> known = hearing;
    assets->DownloadTemporaryResource(remoteUrl, ResourceVersion,
        {.succeeded =
                [this, known, remoteUrl](const Assets::IAssetFileDownloadRequest& download) {
                    if (!known.expired())
                        OnSucceeded(remoteUrl, download.DestinationPath());
                },
            .failed =
                [this, known, remoteUrl](const Assets::IAssetFileDownloadRequest& download) {
                    if (!known.expired())
                        OnFailed(remoteUrl, download.Error(), static_cast<int>(download.StatusCode()));
                }});
}

void AssetsDownloadManager::OnSucceeded(const std::string& remoteUrl, const std::string& localUrl)
{
    Log::InfoFormat("[CP] Received asset {0} {1}", remoteUrl, localUrl);
    AssetRequest& request = requests[remoteUrl];
    request.localUrl = localUrl;
    for (const std::shared_ptr<AdData>& element : request.elements)
        Deliver(*element, remoteUrl, localUrl);
    activeDownloads--;
    StartNextDownload();
}

void AssetsDownloadManager::OnFailed(const std::string& remoteUrl, const std::string& error, int statusCode)
{
    activeDownloads--;
    LeaveAlone(requests[remoteUrl]);
    // Going on would send the waiting files one by one into the same failure and rest.
    if (NetworkHandler::Offline()) // The others wait until the next one is asked for.
        return;
    Log::ErrorFormat("[CP] Could not download asset {0} with error {1} status code {2}", remoteUrl, error, statusCode);
    StartNextDownload();
}

} // namespace Halvern::CrossPromo
