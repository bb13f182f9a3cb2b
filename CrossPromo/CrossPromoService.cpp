/*
 * Runs cross-promotion from start to stop: it reads the configuration, creates the waterfall
 * source, the filter and the targets by reflection, and starts a controller for each ad unit.
 * Requests for ads go through ServedPlacement to the controller of their unit, while impressions
 * and clicks are offered to the targets in turn until one takes them. PrepareQueues does nothing
 * before Initialize, and it can start the loop that asks for the queues again. configNode is the
 * shared sign that the service runs: Initialize sets it late and Deinitialize clears it.
 */
#include "CrossPromo/CrossPromoService.h"

#include "Core/Application/Platform.h"
#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IApplicationMetadataService.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"
#include "CrossPromo/EmbeddedSquare/EmbeddedSquareController.h"
#include "CrossPromo/InteractiveIcons/InteractiveIconsController.h"
#include "CrossPromo/WaterfallSource/NetworkHandler.h"
#include "CrossPromo/WebViews/BannerController.h"
#include "CrossPromo/WebViews/FullscreenAdController.h"
#include "CrossPromo/WebViews/MoreGamesController.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <ranges>
#include <set>
#include <stdexcept>

namespace Halvern::CrossPromo {
namespace {

using Utility::ReflectionUtility;

// One of each described class, the highest priority first, otherwise in order of registration.
template<class Target>
std::vector<std::shared_ptr<Target>> MakeTargets()
{
    std::vector<std::shared_ptr<Target>> targets;
    for (const Engine::Type* type : ReflectionUtility::GetInheritingTypes<Target>())
        targets.push_back(ReflectionUtility::CreateInstance<Target>(type));
    std::ranges::stable_sort(targets, std::ranges::greater(), &Target::Priority);
    // Only after sorting, so that targets start in the order in which they will later be asked.
    for (const auto& target : targets)
        target->Initialize();
    return targets;
}

template<class Target>
void DropTargets(std::vector<std::shared_ptr<Target>>& targets)
{
    // The list is emptied before the first target stops, so nobody who looks at it meanwhile finds
    // a target that is half shut down.
    for (const auto& target : std::exchange(targets, {}))
        target->Deinitialize();
}

// Waits before the first call, because PrepareQueues has just asked for the queues when this
// starts. It never ends by itself: Deinitialize has to stop it.
Engine::Routine RepeatAfter(double seconds, std::function<void()> call)
{
    while (true) {
        co_await Engine::RealSeconds{seconds};
        call();
    }
}

} // namespace

CrossPromoService::CrossPromoService()
{
    // The order must be that of AdUnit, whose number is the index in GetAdUnitController.
    // GetAdUnitConfiguration lists its six entries in the same order.
    controllers = {std::make_unique<EmbeddedSquareController>(*this), std::make_unique<BannerController>(*this),
        std::make_unique<InterstitialController>(*this), std::make_unique<RewardedController>(*this),
        std::make_unique<MoreGamesController>(*this), std::make_unique<InteractiveIconsController>(*this)};
}

CrossPromoService::~CrossPromoService() = default;

void CrossPromoService::Initialize()
{
    const auto node = Core::Config().GetConfigNode<CrossPromoConfigNode>();
    // At least one download must be allowed, or nothing would ever arrive: 0 becomes 1, and 50
    // becomes 20.
    assetsDownloadManager.MaximumActiveDownloads = std::clamp(node->maximumConcurrentDownloads, 1, 20);
    if (node->waterfallsSource.empty())
        throw std::runtime_error("Could not initialize Cross-Promotion service. The waterfall source is not set!");
    WaterfallsSource = ReflectionUtility::CreateInstance<IWaterfallsSource>(node->waterfallsSource);
    if (!WaterfallsSource)
        throw std::runtime_error("Could not initialize Cross-Promotion service. The waterfall source instance type is "
                                 "not assignable to IWaterfallsSource!");

    const auto filters = ReflectionUtility::GetInheritingTypes<IAdFilter>();
    // Only the first filter type counts, however many are described.
    AdFilter = ReflectionUtility::CreateInstance<IAdFilter>(filters.empty() ? nullptr : filters.front());
    if (AdFilter)
        AdFilter->Initialize();
    else
        Log::Error("Could not find IAdFilter type in cross promotion service.");
    impressionTargets = MakeTargets<IImpressionTarget>();
    clickTargets = MakeTargets<IClickTarget>();
    if (clickTargets.empty())
        Log::ErrorFormat(
            "The platform {0} does not have a proper implementation of IClickTarget!", Platform::CurrentPlatformName());

    // Comes after the checks that throw, so a failed start leaves the service marked as not
    // running. It comes before the controllers start, so they can already ask for their
    // configuration.
    configNode = node;
    for (const auto& controller : controllers) {
        // The controller for more games gets its click target before it starts, and only the one
        // with the highest priority.
        if (auto* moreGames = dynamic_cast<IMoreGamesController*>(controller.get()))
            moreGames->SetClickTarget(clickTargets.empty() ? nullptr : clickTargets.front());
        controller->Initialize();
    }
    // The queues then wait until someone calls PrepareQueues.
    if (!node->prepareQueuesOnInit)
        return Log::Info("[CP] Initialized without queues.");
    Log::Info("[CP] Initialized.");
    PrepareQueues();
}

void CrossPromoService::Deinitialize()
{
    // The loop goes first, since RefreshQueues uses both the source and configNode, which are
    // taken down below.
    refreshLoop.Stop();
    WaterfallsSource->Deinitialize();
    DropTargets(impressionTargets);
    DropTargets(clickTargets);
    for (const auto& controller : controllers)
        controller->Deinitialize();
    if (AdFilter)
        AdFilter->Deinitialize();
    assetsDownloadManager.StopAllDownloads();
    // Cleared after the controllers have stopped, so that they can still read their configuration
    // on the way down.
    configNode = nullptr;
    areQueuesPrepared = false;
}

void CrossPromoService::PrepareQueues()
{
    // Any of three things makes this call idle: the service does not run, the source was already
    // started, or the queues were asked for before.
    if (!configNode || WaterfallsSource->IsInitialized() || areQueuesPrepared)
        return;
    Log::Info("[CP] Queues preparation has been requested...");
    // Set before the work begins, so a call that comes back here from the source returns at once.
    areQueuesPrepared = true;
    WaterfallsSource->Initialize([this](AdUnit unit) -> IAdUnitController& { return GetAdUnitController(unit); });
    // The set drops names that the configuration repeats: "a", "b", "a" asks for two queues.
    for (const std::string& name : std::set(configNode->additionalQueues.begin(), configNode->additionalQueues.end()))
        WaterfallsSource->PrepareQueueByName(name, false);
    WaterfallsSource->PrepareQueueByName(CrossPromoConfigNode::OfflineQueueName, true);

    // Support for more games is optional in a source, so a cast finds out whether it is there.
    auto* moreGamesSource = dynamic_cast<IMoreGamesWaterfallSource*>(WaterfallsSource.get());
    auto* moreGames = dynamic_cast<IMoreGamesController*>(&GetAdUnitController(AdUnit::MoreGames));
    if (!moreGamesSource)
        Log::Info("[CP] current waterfallSource does not support MoreGames.");
    else if (moreGames)
        moreGamesSource->AttachMoreGamesController(*moreGames);
    StartRefreshLoop();
}

void CrossPromoService::StartRefreshLoop()
{
    const float hours = configNode->waterfallsRefreshDelayHours;
    if (hours <= 0)
        return Log::Info("[CP] Waterfall refresh loop is disabled.");
    Vantor::IStagehandHostService* host = Core::StagehandHost();
    if (!host)
        return Log::Warning("[CP] Waterfall refresh loop could not start. Host service is missing.");
    // At the default of 12 hours the routine sleeps 43,200 seconds between rounds. It holds a bare
    // pointer to the service, which is why the handle is kept for stopping it.
    refreshLoop = host->StartRoutine(RepeatAfter(hours * 3600, [this] { RefreshQueues(); }));
}

void CrossPromoService::RefreshQueues()
{
    // Joins additional and default placements so that each name is asked for once. If all six
    // units use "default" and the additional queues are "bonus" and "default", the requests are
    // "bonus", "default" and finally "offline".
    std::set<std::string> names(configNode->additionalQueues.begin(), configNode->additionalQueues.end());
    for (std::size_t unit = 0; unit < controllers.size(); unit++)
        names.insert(GetAdUnitConfiguration(static_cast<AdUnit>(unit))->defaultPlacementIdentifier);
    names.erase("");
    // Taken out here because the offline queue is asked for separately below, with a different
    // flag.
    names.erase(CrossPromoConfigNode::OfflineQueueName);
    for (const std::string& name : names)
        WaterfallsSource->PrepareQueueByName(name, false);
    WaterfallsSource->PrepareQueueByName(CrossPromoConfigNode::OfflineQueueName, true);
}

bool CrossPromoService::IsAdAvailable(AdUnit adUnit)
{
    const AdUnitConfiguration* configuration = GetAdUnitConfiguration(adUnit);
    return configuration && IsAdAvailable(adUnit, configuration->defaultPlacementIdentifier);
}

bool CrossPromoService::IsAdAvailable(AdUnit adUnit, const std::string& placement)
{
    // The empty name is turned down before ServedPlacement can replace it, or it would seem
    // available whenever the offline queue has an ad.
    return !placement.empty() && GetAdUnitController(adUnit).IsAdAvailableForPlacement(ServedPlacement(placement));
}

std::shared_ptr<IAd> CrossPromoService::GetAd(AdUnit adUnit)
{
    const AdUnitConfiguration* configuration = GetAdUnitConfiguration(adUnit);
    return configuration ? GetAd(adUnit, configuration->defaultPlacementIdentifier) : nullptr;
}

std::shared_ptr<IAd> CrossPromoService::GetAd(AdUnit adUnit, const std::string& placement)
{
    return GetAdUnitController(adUnit).GetAdForPlacement(ServedPlacement(placement));
}

std::string CrossPromoService::ServedPlacement(const std::string& placement) const
{
    // Decided anew on each call. If the connection drops between IsAdAvailable and GetAd, the
    // second looks in another queue than the first, so callers must still expect no ad.
    return IsAppOffline() || NetworkHandler::IsNetworkNotReachable() ? CrossPromoConfigNode::OfflineQueueName
                                                                     : placement;
}

bool CrossPromoService::IsFullscreenAdCurrentlyDisplayed() const
{
    return std::ranges::any_of(controllers, [](const auto& controller) {
        // Controllers without the fullscreen interface, for which the cast gives null, count as
        // displaying nothing.
        const auto* fullscreen = dynamic_cast<IFullscreenAdController*>(controller.get());
        return fullscreen && fullscreen->IsCurrentlyDisplayingFullscreenAd();
    });
}

IAdUnitController& CrossPromoService::GetAdUnitController(AdUnit adUnit) const
{
    return *controllers.at(static_cast<std::size_t>(adUnit));
}

const AdUnitConfiguration* CrossPromoService::GetAdUnitConfiguration(AdUnit adUnit) const
{
    if (!configNode)
        return nullptr;
    const std::array<const AdUnitConfiguration*, 6> configurations{&configNode->embeddedSquareConfiguration,
        &configNode->bannerConfiguration, &configNode->interstitialConfiguration, &configNode->rewardedConfiguration,
        &configNode->moreGamesConfiguration, &configNode->interactiveIconsConfiguration};
    return configurations.at(static_cast<std::size_t>(adUnit));
}

bool CrossPromoService::CanShowAd(const AdFilterArgs& arguments) const
{
    return !AdFilter || AdFilter->IsTargetAppNotInstalled(arguments);
}

bool CrossPromoService::CanShowAd(const AdData& data) const
{
    // With ignoreWhitelist the filter is not asked at all. Otherwise internalId fills both
    // identifier fields, so a filter finds it in whichever it reads.
    return data.ignoreWhitelist
        || CanShowAd(AdFilterArgs{.bundleId = data.internalId, .numericId = data.internalId, .name = data.displayName});
}

bool CrossPromoService::IsAppOffline() const
{
    return NetworkHandler::Offline();
}

Engine::Task<std::string> CrossPromoService::GetAdvertisingId()
{
    auto* service = Core::GetService<Privacy::IAdvertisingIdService>();
    if (!service) {
        Log::Info("[CP] Advertisement service was not available.");
        co_return CachedAdvertisingId;
    }
    const Privacy::AdvertisingIdInfo info = co_await service->GetAdvertisingIdInfoAsync();
    // An answer that is unsupported, failed or empty leaves the earlier identifier in place, and
    // the caller gets that one.
    if (info.IsSupported && info.ErrorMessage.empty() && !info.Id.empty())
        CachedAdvertisingId = info.Id;
    co_return CachedAdvertisingId;
}

void CrossPromoService::ForgetAdvertisingId()
{
    // Without this check a second call would replace the remembered identifier with the
    // placeholder.
    if (CachedAdvertisingId != NoAdvertisingId)
        forgottenAdvertisingId = std::exchange(CachedAdvertisingId, NoAdvertisingId);
}

Engine::Task<std::optional<SelectorData>> CrossPromoService::GetPatternSelectorDataAsync(
    AdUnit adUnit, Engine::Cancellation cancellation, std::optional<std::chrono::milliseconds> timeout)
{
    const AdUnitConfiguration* configuration = GetAdUnitConfiguration(adUnit);
    // While the service does not run, the empty name goes along harmlessly: the other overload
    // stops at its own check and returns nothing.
    return GetPatternSelectorDataAsync(
        adUnit, configuration ? configuration->defaultPlacementIdentifier : "", cancellation, timeout);
}

Engine::Task<std::optional<SelectorData>> CrossPromoService::GetPatternSelectorDataAsync(AdUnit adUnit,
    std::string queueName, Engine::Cancellation cancellation, std::optional<std::chrono::milliseconds> timeout)
{
    if (!configNode) {
        Log::Error("[CP] Waterfall source is not initialized.");
        co_return std::nullopt;
    }
    auto data = co_await WaterfallsSource->GetPatternSelectorDataAsync(adUnit, queueName, cancellation, timeout);
    if (!data)
        Log::WarningFormat(
            "[CP] Waterfall source returned null selector data for ad unit {0} and queue {1}.", adUnit, queueName);
    co_return data;
}

template<class Execute>
Engine::Task<> CrossPromoService::OfferImpression(const char* logTag, Execute execute)
{
    // The try surrounds the whole loop, so a target that throws ends the offer and later ones are
    // not asked. OfferClick differs: there the next target gets its turn.
    try {
        // Works on a copy, whose shared pointers keep the targets alive across the wait even if
        // DropTargets empties the member meanwhile.
        for (const auto& target : std::vector(impressionTargets)) {
            if (co_await execute(*target))
                co_return;
        }
    } catch (const std::exception& problem) {
        Log::WarningFormat("[{0}] Error when processing impression: {1}.", logTag, problem.what());
    }
}

void CrossPromoService::ExecuteImpression(AdUnit adUnit, std::shared_ptr<IAdInfo> info, bool doAdvanceQueue)
{
    if (doAdvanceQueue)
        GetAdUnitController(adUnit).AdvanceQueue(info->PlacementIdentifier());
    // Nobody waits for this task, so the lambda holds info by value: the caller may be long gone
    // when a target reads it.
    OfferImpression("cp", [adUnit, info](IImpressionTarget& target) { return target.ExecuteImpression(adUnit, info); });
}

void CrossPromoService::ExecuteImpression(
    std::shared_ptr<IAdInfo> adInfo, std::vector<std::string> impressionEndpoints, bool processUrls)
{
    OfferImpression("CP", [adInfo, impressionEndpoints, processUrls](IImpressionTarget& target) {
        return target.ExecuteImpression(adInfo, impressionEndpoints, processUrls);
    });
}

template<class Execute>
Engine::Task<bool> CrossPromoService::OfferClick(Execute execute)
{
    for (const auto& target : std::vector(clickTargets)) {
        // Inside the loop, so a target that throws counts as one that declined. The result is
        // false only when no target took the click.
        try {
            if (co_await execute(*target))
                co_return true;
        } catch (const std::exception& problem) {
            Log::WarningFormat("[CP] Click aborted with error: {0}", problem.what());
        }
    }
    co_return false;
}

Engine::Task<bool> CrossPromoService::ExecuteClickAsync(AdUnit adUnit, std::shared_ptr<IAdInfo> info)
{
    return OfferClick([adUnit, info](IClickTarget& target) { return target.ExecuteClick(adUnit, info); });
}

Engine::Task<bool> CrossPromoService::ExecuteClickAsync(
    AdUnit adUnit, std::shared_ptr<IAdInfo> adInfo, std::string appId, std::vector<std::string> eventEndpoints)
{
    return OfferClick([adUnit, adInfo, appId, eventEndpoints](IClickTarget& target) {
        const auto events = adInfo->TrackingEvents();
        // An ad without tracking events sends its endpoints as they came, with no placeholders
        // replaced.
        return target.ExecuteClick(
            adUnit, adInfo, appId, events ? events->ProcessUrls(eventEndpoints) : eventEndpoints);
    });
}

void DescribeCrossPromoService(Engine::Types& types)
{
    // The advertising identifier service only has to start earlier if present; GetAdvertisingId
    // copes without it.
    types.Add<CrossPromoService>("Halvern.CrossPromo.CrossPromoService")
        .Base<ICrossPromoService>()
        .With(RequiredServices<Assets::IAssetsService>())
        .With(InitializeAfterServices<Privacy::IConsentService, Privacy::IAdvertisingIdService,
            Metadata::IApplicationMetadataService>());
}

} // namespace Halvern::CrossPromo
