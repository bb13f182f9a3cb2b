#pragma once

#include "CrossPromo/Queues/AdData.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// Fetches the files of creatives, each once however many need it, the most wanted first, and tells the creatives where
// their copies are.
class AssetsDownloadManager {
public:
    int MaximumActiveDownloads = 3;

    // The smaller the priority the sooner. Each further call for a file that waits halves it. False for one that has
    // failed: after a pause, which grows with each failure, the next call begins it anew.
    bool QueueAssetDownload(const std::string& remoteUrl, const std::shared_ptr<AdData>& element, float priority);
    // For a copy that turned out to be broken: it counts as a failed download.
    void DropFile(const std::string& localUrl);
    // Forgets what waits, and hears no more of what is under way.
    void StopAllDownloads();
    bool IsQueued(const std::string& assetUrl) const;

private:
    struct AssetRequest {
        bool isExpected = false;                       // It waits, is under way or is there.
        double restEnd = 0;                            // Real time before which a failed one is left alone.
        double nextRest = 5;                           // Seconds.
        std::string localUrl;                          // Empty until it is there.
        std::vector<std::shared_ptr<AdData>> elements; // Whoever asked.
    };
    struct Waiting {
        std::string remoteUrl;
        float priority = 0;
    };

    static void LeaveAlone(AssetRequest& request);
    void StartNextDownload();
    void OnSucceeded(const std::string& remoteUrl, const std::string& localUrl);
    void OnFailed(const std::string& remoteUrl, const std::string& error, int statusCode);

    std::map<std::string, AssetRequest> requests; // By remote address.
    std::vector<Waiting> queue;                   // The oldest first.
    int activeDownloads = 0;
    std::shared_ptr<int> hearing = std::make_shared<int>(); // Replaced when answers are no longer wanted.
};

} // namespace Halvern::CrossPromo
