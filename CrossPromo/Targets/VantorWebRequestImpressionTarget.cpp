/*
 * Sends impressions as plain web fetches, one address after another, and reports whether at least
 * one succeeded. The two shorter overloads hand their addresses on with processing turned off, so
 * placeholders are filled in only for a caller that asks for it through the third.
 */
#include "CrossPromo/Targets/VantorWebRequestImpressionTarget.h"

#include "Core/Logging/Log.h"
#include "CrossPromo/Tracking/TrackingEvents.h"
#include "Engine/Types/Types.h"
#include "Engine/Web/Web.h"

namespace Halvern::CrossPromo {

Engine::Task<bool> VantorWebRequestImpressionTarget::ExecuteImpression(AdUnit, std::shared_ptr<IAdInfo> adInfo)
{
    // adInfo is copied here, not moved: the same call reads its impressions, and the order in
    // which arguments are evaluated is not fixed.
    return ExecuteImpression(adInfo, adInfo->Impressions(), false);
}

Engine::Task<bool> VantorWebRequestImpressionTarget::ExecuteImpression(
    std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> impressionEndpoints)
{
    return ExecuteImpression(std::move(adInfo), std::move(impressionEndpoints), false);
}

Engine::Task<bool> VantorWebRequestImpressionTarget::ExecuteImpression(
    std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> impressionEndpoints, bool processUrls)
{
    if (const auto events = adInfo->TrackingEvents(); processUrls && events)
        impressionEndpoints = events->ProcessUrls(impressionEndpoints);
    bool anySuccess = false;
    for (const std::string& url : impressionEndpoints) {
        // Nothing is found in an empty text either, so this one check covers both "" and a text of
        // blanks.
        if (url.find_first_not_of(" \t\r\n") == std::string::npos) {
            Log::Warning("[CP] Skipping null, empty, or whitespace impression URL.");
            continue;
        }
        // The limit counts for each address by itself: three that never answer take up to thirty
        // seconds.
        const auto response = co_await Engine::Web::Fetch({.address = url, .timeout = std::chrono::seconds(10)});
        anySuccess |= response.HasSucceeded();
        if (response.HasSucceeded())
            Log::InfoFormat("[CP] Impression tracking link fired -> {0}", WithoutAdvertisingId(url));
        else
            Log::WarningFormat(
                "[CP] Impression tracking failed -> URL: {0}, Error: {1}", WithoutAdvertisingId(url), response.error);
    }
    co_return anySuccess;
}

void DescribeVantorWebRequestImpressionTarget(Engine::Types& types)
{
    types.Add<VantorWebRequestImpressionTarget>("Halvern.CrossPromo.VantorWebRequestImpressionTarget")
        .Base<IImpressionTarget>();
}

} // namespace Halvern::CrossPromo
