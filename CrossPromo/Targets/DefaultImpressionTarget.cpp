/*
 * Sends an ad's impression by asking each tracking address in turn, through a network handler made
 * for that address. The overloads differ in where the addresses come from and in whether the ad's
 * tracking events fill them in first. All end in Call, which waits for one address before it goes
 * on to the next.
 */
#include "CrossPromo/Targets/DefaultImpressionTarget.h"

#include "Core/Logging/Log.h"
#include "CrossPromo/Tracking/TrackingEvents.h"
#include "CrossPromo/WaterfallSource/NetworkHandler.h"
#include "Engine/Types/Types.h"

namespace Halvern::CrossPromo {

Engine::Task<bool> DefaultImpressionTarget::ExecuteImpression(AdUnit, std::shared_ptr<IAdInfo> adInfo)
{
    // DisplayedAdInfo has its tracking events, if any, fill these in already. Processing them here
    // again would append the asset parameters twice.
    return Call(adInfo->Impressions(), "impression");
}

Engine::Task<bool> DefaultImpressionTarget::ExecuteImpression(
    std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> trackingUrls)
{
    return ExecuteImpression(std::move(adInfo), std::move(trackingUrls), true);
}

Engine::Task<bool> DefaultImpressionTarget::ExecuteImpression(
    std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> trackingUrls, bool processUrls)
{
    const auto events = adInfo->TrackingEvents();
    return Call(
        processUrls && events ? events->ProcessUrls(trackingUrls) : std::move(trackingUrls), "Sent impression at");
}

Engine::Task<bool> DefaultImpressionTarget::Call(std::vector<std::string> urls, const char* announcement)
{
    bool anySuccess = false;
    for (const std::string& url : urls) {
        Log::InfoFormat("[CP] {0} {1}.", announcement, WithoutAdvertisingId(url));
        if (url.empty())
            continue;
        const auto handler = NetworkHandler::Make();
        const bool hasSucceeded = co_await handler->SendGetAsync(url, "[CP]");
        Log::InfoFormat("[CP] Impression tracking request was {0}.", hasSucceeded ? "success" : "failure");
        // One success is enough: when only the second of three addresses answers, the result is
        // true. An empty list gives false.
        anySuccess |= hasSucceeded;
    }
    co_return anySuccess;
}

void DescribeDefaultImpressionTarget(Engine::Types& types)
{
    types.Add<DefaultImpressionTarget>("Halvern.CrossPromo.DefaultImpressionTarget").Base<IImpressionTarget>();
}

} // namespace Halvern::CrossPromo
