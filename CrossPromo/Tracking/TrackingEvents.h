#pragma once

#include "CrossPromo/Interface/ITrackingEvents.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::CrossPromo {

struct AdData;

// For logs, which may show an address or a question to the server, but not the user's advertising identifier in it.
std::string WithoutAdvertisingId(std::string text);
// For what was written some time ago and is sent now: an identifier that was taken back meanwhile becomes zeros.
std::string WithPresentAdvertisingId(std::string text);

// Fills in tracking addresses. The module takes the first described class that derives from this one, which adds what
// its platform knows.
class TrackingEvents : public ITrackingEvents {
public:
    static constexpr const char* AssetIdParam = "af_ad_id";
    static constexpr const char* AssetUnitFormatParam = "af_ad";
    static constexpr const char* OsVersionKey = "{OS_VERSION}";

    using Parameters = std::vector<std::pair<std::string, std::string>>;

    // Of that platform class; none when there is none.
    static std::shared_ptr<TrackingEvents> ForAd(std::shared_ptr<const AdData> data);

    TrackingEvents() = default;
    explicit TrackingEvents(std::shared_ptr<const AdData> data) { SetAdData(std::move(data)); }
    TrackingEvents(const std::string& assetId, const std::string& assetOriginalName);

    // An address without a query keeps its placeholders. Empty ones are left out.
    std::vector<std::string> ProcessUrls(const std::vector<std::string>& urls) const override;
    void AddParameter(const std::string& key, const std::string& value) override;
    std::vector<std::string> Clicks() const override;
    std::vector<std::string> Impressions() const override;

    // "&af_ad_id=7&af_ad=clip.mp4".
    std::string AdditionalAssetParams() const;

protected:
    // What stands for each placeholder, in the order in which they are replaced.
    virtual Parameters BuildReplaceMap() const;

private:
    void SetAdData(std::shared_ptr<const AdData> data);

    std::shared_ptr<const AdData> adData; // May be none.
    Parameters additionalAssetParams;
};

} // namespace Halvern::CrossPromo
