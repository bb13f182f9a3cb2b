/*
 * Turns the user's decision about the advertising identifier into questions to the server, and the
 * answers into ad lists for the controllers. Initialize must come first: it loads configuration
 * and application id, then passes the present consent to ProcessConsentStatus, which holds the
 * queries back while the decision is open. A queue goes from GetQuery through QueryForAdUnitsQueue
 * to ProcessQueueResponse, which keeps the parsed answer in lastResponses and hands the wanted ad
 * units to their controllers. GetPatternSelectorDataAsync waits on that same map.
 */
#include "CrossPromo/WaterfallSource/CrossPromoWaterfallSource.h"

#include "Core/Configuration/Config.h"
#include "Core/Files/FileUtility.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IApplicationMetadataService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "CrossPromo/CrossPromoService.h"
#include "CrossPromo/WaterfallSource/CrossPromoWaterfallSourceUtils.h"
#include "CrossPromo/WaterfallSource/NetworkHandler.h"
#include "CrossPromo/WaterfallSource/QueueItemConversion.h"
#include "CrossPromo/WaterfallSource/ServiceRecords.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/Clock.h"
#include "Engine/Types/Types.h"

#include <array>

namespace Halvern::CrossPromo {
namespace {

using Privacy::ConsentStatus;
using Privacy::ConsentType;
using Utility::TargetDirectory;
namespace FileUtility = Utility::FileUtility;
namespace Utils = CrossPromoWaterfallSourceUtils;

constexpr const char* LogPreamble = "[CPWaterfallSource]";

// The first entry speaks for the whole type. An empty list counts as Unknown, which makes
// ProcessConsentStatus wait.
ConsentStatus AdvertisingIdConsent(Privacy::IConsentService& service)
{
    const auto consents = service.GetConsents(ConsentType::AdvertisingIdentifier);
    return consents.empty() ? ConsentStatus::Unknown : consents.front().Status;
}

// Reads what is cached at this moment and starts no fetch; GetIdfaAndRequestAds awaits the
// identifier before a query is built.
std::string AdvertisingId()
{
    const auto* service = Core::GetService<CrossPromoService>();
    return service ? service->CachedAdvertisingId : CrossPromoService::NoAdvertisingId;
}

void ForgetAdvertisingId()
{
    if (auto* service = Core::GetService<CrossPromoService>())
        service->ForgetAdvertisingId();
}

} // namespace

// configNode and appId have to be in place before consent is processed, since a settled consent
// goes on to QueryServiceForAds, which gives up without them.
void CrossPromoWaterfallSource::Initialize(std::function<IAdUnitController&(AdUnit)> getAdController)
{
    this->getAdController = std::move(getAdController);
    configNode = Core::Config().GetConfigNode<CrossPromoWaterfallSourceConfigNode>();
    const auto* metadata = Core::GetService<Metadata::IApplicationMetadataService>();
    appId = metadata ? metadata->StoreApplicationIdentifier() : "";
    if (appId.empty())
        appId = Engine::Application::Identifier();

    auto* consents = Core::GetService<Privacy::IConsentService>();
    auto* advertisingIds = Core::GetService<Privacy::IAdvertisingIdService>();
    if (!consents || !advertisingIds) {
        Log::WarningFormat("{0} Consent Service implementation is not available in project. App might be liable for "
                           "using IDFA w/o consent.",
            LogPreamble);
        GetIdfaAndRequestAds();
        return;
    }
    advertisingIds->GetAdvertisingIdInfoAsync(); // So that it is there when it is wanted.
    // The handler holds this and the raw service pointer, so the subscription has to end before
    // this object goes; Deinitialize ends it.
    consentChange = consents->ConsentChanged().Subscribe([this, consents](ConsentType type) {
        if (type == ConsentType::AdvertisingIdentifier)
            ProcessConsentStatus(AdvertisingIdConsent(*consents));
    });
    ProcessConsentStatus(AdvertisingIdConsent(*consents));
}

// Ends the subscription first, so that no consent change reaches a half cleared object. configNode
// doubles as the sign that the source is running: QueryServiceForAds, GetQuery and
// ProcessQueueResponse test it.
void CrossPromoWaterfallSource::Deinitialize()
{
    consentChange.End();
    getAdController = nullptr;
    configNode = nullptr;
}

// Acts on changes alone. lastConsentStatus starts empty, so the first status is handled whatever
// it is; after that, Unknown, Granted, Granted leads to one fetch, as the second Granted stops at
// the comparison.
void CrossPromoWaterfallSource::ProcessConsentStatus(ConsentStatus status)
{
    if (lastConsentStatus == status)
        return Log::InfoFormat("{0} consent status not actually changed", LogPreamble);
    lastConsentStatus = status;
    Log::InfoFormat("{0} Processing consent status change, new status is {1}.", LogPreamble, status);
    switch (status) {
    case ConsentStatus::Granted:
        GetIdfaAndRequestAds();
        return;
    case ConsentStatus::Unknown:
        return Log::InfoFormat(
            "{0} Ads will not be initialized yet. Waiting for advertising identifier consent resolution...",
            LogPreamble);
    case ConsentStatus::Unavailable:
        Log::WarningFormat("{0} Advertising identifier consent is unavailable. Ads will be initialized without "
                           "advertising identifier.",
            LogPreamble);
        [[fallthrough]];
    case ConsentStatus::Denied:
        // Has to come before the query, which takes the cached identifier as it is built.
        ForgetAdvertisingId();
        QueryServiceForAds();
    }
}

// Awaits the identifier so that AdvertisingId can find it in the cache. An empty
// lastConsentStatus, as when Initialize found no consent service, passes for granted and keeps the
// identifier.
Engine::Task<> CrossPromoWaterfallSource::GetIdfaAndRequestAds()
{
    try {
        if (auto* service = Core::GetService<CrossPromoService>())
            co_await service->GetAdvertisingId();
    } catch (const std::exception& problem) {
        Log::ErrorFormat("{0} Error fetching Advertising Identifier. {1}.", LogPreamble, problem.what());
        co_return;
    }
    // It may have been taken back meanwhile.
    if (lastConsentStatus.value_or(ConsentStatus::Granted) != ConsentStatus::Granted)
        ForgetAdvertisingId();
    QueryServiceForAds();
}

void CrossPromoWaterfallSource::QueryServiceForAds()
{
    Log::InfoFormat("{0} Querying service for ads ", LogPreamble);
    if (appId.empty())
        return Log::WarningFormat("{0} App Id is not set . Won't query service for ads.", LogPreamble);
    if (!configNode)
        return;
    if (configNode->queryForEmbeddedSquare || configNode->queryForInterstitials || configNode->queryForRewarded
        || configNode->queryForInteractiveIcons)
        PrepareQueueByName("default", false);
    if (configNode->queryForMoreGames)
        moreGames.QueryForMoreGames(appId, AdvertisingId());
}

void CrossPromoWaterfallSource::PrepareQueueByName(const std::string& queueName, bool cache)
{
    if (auto query = GetQuery(queueName))
        QueryForAdUnitsQueue(std::move(*query), cache);
}

// Gives none when there is no configuration or no ad unit is switched on, and PrepareQueueByName
// then sends nothing. One query names all the wanted ad units, so a queue needs a single request.
std::optional<CrossPromoWaterfallQuery> CrossPromoWaterfallSource::GetQuery(const std::string& queueName) const
{
    if (!configNode || configNode->GetSupportedAdUnits().empty()) {
        Log::WarningFormat("{0} No ad units are supported. Please check the configuration.", LogPreamble);
        return std::nullopt;
    }
    auto query = Utils::MakeQuery(appId, AdvertisingId());
    query.queueName = queueName;
    query.osVersion = Engine::Application::Platform();
    query.adUnits = configNode->GetSupportedAdUnits();
    return query;
}

// The query is taken by value because the coroutine can outlast the caller's copy. With cache set,
// a saved answer stands in for a missing one; a queue "shop" would be kept in
// cross-promo-shop-cached-response.json.
Engine::Task<> CrossPromoWaterfallSource::QueryForAdUnitsQueue(CrossPromoWaterfallQuery query, bool cache)
{
    const std::string queueName = *query.queueName;
    const std::string cacheFile = "cross-promo-" + queueName + "-cached-response.json";
    try {
        Log::InfoFormat("{0} Querying for ad units, queueName: {1}.", LogPreamble, queueName);
        const auto handler = NetworkHandler::Make();
        auto answer = co_await handler->SendJsonPostAsync(
            configNode->ServiceUrl(), CrossPromoWaterfallSourceConfigNode::QueueApiRoute, query, LogPreamble, cache);
        // Noted before the file's text can take the answer's place, so that what was just read
        // from disk is not written back.
        const bool isNew = answer.has_value();
        if (!isNew && cache)
            answer = FileUtility::ReadTextFile(cacheFile, TargetDirectory::PersistentDataPath);
        if (!answer)
            co_return;
        // Must run before the check below, since it sets the entry that tells whether the text
        // made sense. If parsing throws, the write is skipped as well.
        ProcessQueueResponse(queueName, *answer);
        if (isNew && cache && lastResponses[queueName]) // One that makes no sense must not replace the last good one.
            FileUtility::WriteTextFileAsync(cacheFile, *answer, TargetDirectory::PersistentDataPath);
    } catch (const std::exception& problem) {
        Log::ErrorFormat("{0} Exception occured while querying for ads. Exception: {1}.", LogPreamble, problem.what());
    }
}

void CrossPromoWaterfallSource::ProcessQueueResponse(const std::string& queueName, const std::string& text)
{
    // Parsed before the map is touched, so a parser that throws leaves the queue's entry as it
    // was. A null result is stored too: the entry then exists without a value, which ends the wait
    // for selector data.
    const auto parsed = Json::DeserializeFromString<CrossPromoWaterfallResponse>(text);
    auto& response = lastResponses[queueName];
    response = parsed ? std::optional(*parsed) : std::nullopt;
    if (!response)
        return Log::InfoFormat("{0} Queue response was successful, but the response body is null!", LogPreamble);
    if (!response->productId.empty() && response->productId != appId)
        Log::WarningFormat("{0} Queue response has a different app id than queried!. Queried: `{1}` Got: `{2}`",
            LogPreamble, appId, response->productId);
    if (!configNode)
        return Log::WarningFormat("{0} Service has been de-initialized before the response has arrived from the "
                                  "server, therefore it cannot be processed.",
            LogPreamble);

    const std::array wanted{std::pair(AdUnit::Banner, configNode->queryForBanners),
        std::pair(AdUnit::EmbeddedSquare, configNode->queryForEmbeddedSquare),
        std::pair(AdUnit::InteractiveIcon, configNode->queryForInteractiveIcons),
        std::pair(AdUnit::Interstitial, configNode->queryForInterstitials),
        std::pair(AdUnit::Rewarded, configNode->queryForRewarded)};
    for (const auto& [adUnit, isWanted] : wanted) {
        // Null stands for both not wanted and not found. A switched off ad unit is passed over in
        // silence; a wanted one without items is logged and its controller is not called.
        const CrossPromoQueue* queue = isWanted ? Utils::GetQueueForAdUnit(*response, adUnit) : nullptr;
        if (queue && !queue->queue.empty())
            ProcessResponse(*queue, adUnit, response->waterfallId, queueName);
        else if (isWanted)
            Log::WarningFormat(
                "{0} No Fill. Response for {1} was successful, but the queue is empty.", LogPreamble, adUnit);
    }
    // Reached even when no ad unit had items: a parsed answer is enough.
    isInitialized = true;
}

void CrossPromoWaterfallSource::ProcessResponse(
    const CrossPromoQueue& queue, AdUnit adUnit, const std::string& campaignId, const std::string& queueName)
{
    Log::InfoFormat("{0} processing {1} response {2} count.", LogPreamble, adUnit, queue.queue.size());
    std::vector<WaterfallEntry> entries;
    for (const auto& item : queue.queue) {
        // The try sits inside the loop so that a malformed item costs only itself. Of five items,
        // one that throws and one that converts to nothing leave three entries.
        try {
            if (auto entry = ConvertToWaterfallEntry(item, adUnit, campaignId, queueName))
                entries.push_back(std::move(*entry));
        } catch (const std::exception& problem) {
            Log::WarningFormat(
                "{0} Malformed ad metadata. The ad will be skipped. Error: {1}", LogPreamble, problem.what());
        }
    }
    Log::InfoFormat("{0} {1} processing queue of items {2} found {3} waterfall items.", LogPreamble, adUnit,
        queue.queue.size(), entries.size());
    // getAdController is still set here, since Deinitialize clears it together with configNode,
    // which ProcessQueueResponse has checked. An empty list is handed over too.
    getAdController(adUnit).SetWaterfallsData(entries);
}

Engine::Task<std::shared_ptr<IAdSignature>> CrossPromoWaterfallSource::GetSkAdNetworkSignatureAsync(
    std::string, AdUnit, std::uint16_t)
{
    co_return std::make_shared<SignResponse>();
}

// Polls lastResponses about ten times a second and starts no query itself, so something else must
// have asked for the queue. A null answer, a missing queue, cancellation and lack of time all give
// none.
Engine::Task<std::optional<SelectorData>> CrossPromoWaterfallSource::GetPatternSelectorDataAsync(AdUnit adUnit,
    std::string queueName, Engine::Cancellation cancellation, std::optional<std::chrono::milliseconds> timeout)
{
    using Seconds = std::chrono::duration<double>;
    // Counted in seconds: a timeout of 1500 ms gives now plus 1.5, and no timeout gives now plus
    // 30.
    const double end = Engine::Clock::RealTime() + Seconds(timeout.value_or(std::chrono::seconds(30))).count();
    while (true) {
        // Looked at before cancellation and time, so an answer already there is given out even
        // with a timeout of zero.
        if (const auto found = lastResponses.find(queueName); found != lastResponses.end()) {
            const CrossPromoQueue* queue = found->second ? Utils::GetQueueForAdUnit(*found->second, adUnit) : nullptr;
            co_return queue ? queue->selectorData : std::nullopt;
        }
        if (cancellation.IsRequested()) {
            Log::InfoFormat("{0} Cancellation requested, stopping waiting for selector data.", LogPreamble);
            co_return std::nullopt;
        }
        if (Engine::Clock::RealTime() >= end) {
            Log::InfoFormat("{0} Timeout waiting for selector data for queue {1}", LogPreamble, queueName);
            co_return std::nullopt;
        }
        try {
            // When the delay is cancelled, the exception is dropped and the next round looks for
            // an answer once more before it gives none.
            co_await Engine::Delay(0.1, cancellation);
        } catch (const Engine::Cancelled&) {
        }
    }
}

void CrossPromoWaterfallSource::AttachMoreGamesController(IMoreGamesController& controller)
{
    moreGames.AttachController(&controller);
}

void DescribeCrossPromoWaterfallSource(Engine::Types& types)
{
    types.Add<CrossPromoWaterfallSource>("Halvern.CrossPromo.WaterfallSource.CrossPromoWaterfallSource")
        .Base<IWaterfallsSource>();
}

} // namespace Halvern::CrossPromo
