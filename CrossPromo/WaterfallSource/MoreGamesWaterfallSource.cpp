/*
 * Fetches the page of more games and gives its address, with tracking data for each game, to the
 * attached controller. QueryForMoreGames builds the query, FetchContent gets the text from the
 * cache or the server, and OnContentFetched parses it into response and adInfos. The controller
 * may be attached before or after the answer comes, as both sides deliver when the other is ready.
 */
#include "CrossPromo/WaterfallSource/MoreGamesWaterfallSource.h"

#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "CrossPromo/Tracking/DisplayedAdInfo.h"
#include "CrossPromo/WaterfallSource/CrossPromoWaterfallSourceConfigNode.h"
#include "CrossPromo/WaterfallSource/CrossPromoWaterfallSourceUtils.h"
#include "CrossPromo/WaterfallSource/NetworkHandler.h"
#include "Engine/Objects/World.h"

namespace Halvern::CrossPromo {
namespace {

constexpr const char* LogPreamble = "[MoreGames Waterfall Source] ";

struct Statics {
    // The raw text of the answer. While it is set, FetchContent parses it again instead of asking
    // the server.
    std::optional<std::string> cachedWaterfallsResponse;
};

std::vector<std::string> AddressesOf(const std::vector<CrossPromoAnalytics::CrossPromoAnalyticsItem>& items)
{
    std::vector<std::string> addresses;
    for (const auto& item : items)
        addresses.push_back(item.uri);
    return addresses;
}

} // namespace

void MoreGamesWaterfallSource::QueryForMoreGames(const std::string& appId, const std::string& advertisingId)
{
    auto query = CrossPromoWaterfallSourceUtils::MakeQuery(appId, advertisingId);
    query.adUnits = {"moreGames"};
    FetchContent(std::move(query));
}

// Null detaches. An answer that came earlier is delivered at once; otherwise OnContentFetched does
// it later.
void MoreGamesWaterfallSource::AttachController(IMoreGamesController* newController)
{
    controller = newController;
    if (controller && response)
        controller->SetMoreGamesData(response->htmlUrl, adInfos);
}

Engine::Task<> MoreGamesWaterfallSource::FetchContent(CrossPromoWaterfallQuery query)
{
    try {
        auto& cachedResponse = Engine::World::Current().Room<Statics>().cachedWaterfallsResponse;
        if (!cachedResponse) {
            const auto configuration = Core::Config().GetConfigNode<CrossPromoWaterfallSourceConfigNode>();
            const auto handler = NetworkHandler::Make();
            cachedResponse = co_await handler->SendJsonPostAsync(configuration->MoreGamesServiceUrl(),
                CrossPromoWaterfallSourceConfigNode::MoreGamesApiRoute, query, LogPreamble);
        }
        if (cachedResponse && !OnContentFetched(*cachedResponse))
            cachedResponse.reset(); // Another time the server may know better.
    } catch (const std::exception& problem) {
        Log::ErrorFormat(
            "{0} Exception occured while querying for ads (More Games). Exception: {1}.", LogPreamble, problem.what());
    }
}

// Returns false for text that cannot be used, which makes FetchContent drop it from the cache.
bool MoreGamesWaterfallSource::OnContentFetched(const std::string& content)
{
    std::unique_ptr<MoreGamesResponse> parsed;
    // Caught here and not left to FetchContent, whose own handler would pass over the reset and
    // keep the bad text cached.
    try {
        parsed = Json::DeserializeFromString<MoreGamesResponse>(content);
    } catch (const std::exception& problem) {
        Log::ErrorFormat("{0} Error deserializing response. Error message: {1}.", LogPreamble, problem.what());
        return false;
    }
    if (!parsed) {
        Log::ErrorFormat("{0} Error on parsing response. Response is null.", LogPreamble);
        return false;
    }
    // Replaced only after a good parse, so a bad answer leaves the earlier page in place.
    response = std::move(*parsed);
    for (const auto& [game, clickTarget] : response->clickTargets) {
        // If a later answer brings one known game and one new one, only the new one gets an entry.
        // Games that the later answer leaves out stay in adInfos.
        if (adInfos.contains(game)) // It knows what has been seen and clicked.
            continue;
        const auto store = CrossPromoWaterfallSourceUtils::GetAndroidStoreTarget(clickTarget, LogPreamble);
        if (!store.target) {
            Log::ErrorFormat(
                "{0} There is missing a click target. The entry will be skipped!. ProductId: {1}", LogPreamble, game);
            continue;
        }
        const auto info = std::make_shared<DisplayedAdInfo>();
        info->bundleId = store.target->bundleId;
        info->vendorBundleId = store.vendorBundleId;
        info->useDefaultPage = store.target->useDefaultPage;
        info->storeUrl = store.target->url;
        info->utmSource = store.target->utmSource;
        // A game without analytics is still listed, with no tracking addresses added.
        if (const auto analytics = response->analytics.find(game); analytics != response->analytics.end()) {
            info->clickTrackingUrls = AddressesOf(analytics->second.onClick);
            info->impressionTrackingUrls = AddressesOf(analytics->second.onImpression);
        }
        adInfos[game] = info;
    }
    if (controller)
        controller->SetMoreGamesData(response->htmlUrl, adInfos);
    // True even if some games were skipped for want of a store page, so the text stays cached.
    return true;
}

} // namespace Halvern::CrossPromo
