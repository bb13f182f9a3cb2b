/*
 * Connects the ad trackers to what feeds them. Initialize builds both trackers from one validated
 * node and then follows remote values, attribution and advertisements, whose callbacks end in
 * calls to the trackers. Lasting subscriptions sit together in one member, while the click
 * subscriptions of fullscreen ads come and go with each showing. Impressions may arrive on any
 * thread and are moved to the main one before they are counted.
 */
#include "RemoteConfig/BusinessRules/BusinessLogicService.h"

#include "Core/Application/CoreModuleInfo.h"
#include "Core/Configuration/Config.h"
#include "Core/Host/ThreadUtility.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Core/Services/ServiceMarks.h"
#include "Core/Text/ClassName.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/BusinessRules/CustomAdImpressionInfo.h"

namespace Halvern {
namespace BusinessLogic {

using Advertisements::AdvertisementsServiceExtensions;
using Advertisements::IAdUnitController;
using Advertisements::IAdUnitControllerBase;
using Advertisements::IAdvertisementsService;
using Attribution::AdRevenueMediation;
using Attribution::ConversionStatus;
using Attribution::IAttributionService;
using Firebase::IFirebaseRemoteConfigService;
using Firebase::RemoteValues;

void BusinessLogicService::Initialize()
{
    // A copy: the trackers keep their settings for the whole run, whatever patch comes.
    const auto node =
        Core::Config().GetDeserializedPropertyTree<BusinessLogicConfigNode>(BusinessLogicConfigNode::ConfigKey);
    // Must come before the trackers are built, because AdImpressionTracking hands the threshold
    // lists to its calculators in its constructor.
    node->Validate();
    // Both trackers must exist before the Follow calls below: their callbacks use them unchecked,
    // and FollowAttribution does so at once.
    adImpressionTracking.emplace(node);
    analyticsTracking.emplace(node);
    // With the import off nothing is fetched, and the trackers keep the node's settings.
    if (node->importFirebaseConfig)
        Core::Try<IFirebaseRemoteConfigService>([this](auto& remote) { FollowRemoteValues(remote); });
    Core::Try<IAttributionService>([this](auto& attribution) { FollowAttribution(attribution); });
    Core::Try<IAdvertisementsService>([this](auto& advertisements) { FollowAdvertisements(advertisements); });
}

// The click subscriptions aren't part of the common set and must be ended on their own. The
// trackers stay, so impressions reported directly still count afterwards.
void BusinessLogicService::Deinitialize()
{
    subscriptions.Clear();
    interstitialClicked.End();
    rewardedClicked.End();
}

void BusinessLogicService::FollowRemoteValues(IFirebaseRemoteConfigService& remote)
{
    remote.RemoteConfigUpdated().Subscribe(
        subscriptions, [this](const RemoteValues&, const std::vector<std::string>&) { SetConfiguration(); });
    remote.FetchRemoteConfig(
        [self = Engine::Ref(this)](const RemoteValues& values) {
            // The answer may come after the service has gone, which is why the lambda holds a
            // reference it can test instead of a bare this.
            if (!self)
                return;
            // Stored first, since SetConfiguration reads the values from there.
            self->remoteConfig = values;
            self->SetConfiguration();
        },
        [self = Engine::Ref(this)] {
            // A failed fetch still sets the trackers up, with the values of an earlier fetch or
            // with none.
            if (self)
                self->SetConfiguration();
        });
}

void BusinessLogicService::SetConfiguration()
{
    const RemoteValues* values = remoteConfig ? &*remoteConfig : nullptr;
    adImpressionTracking->SetConfiguration(values);
    analyticsTracking->SetConfiguration(values);
}

void BusinessLogicService::FollowAttribution(IAttributionService& attribution)
{
    attribution.ConversionDataReceived().Subscribe(subscriptions,
        [this](const Attribution::Parameters& data) { analyticsTracking->ConversionDataReceived(data); });
    attribution.ConversionDataFailed().Subscribe(
        subscriptions, [this](const std::string& error) { analyticsTracking->ConversionDataFail(error); });
    // Conversion data may have arrived before the subscriptions above were made, so the present
    // state is asked for as well.
    switch (attribution.ConversionDataStatus()) {
    case ConversionStatus::Received:
        analyticsTracking->ConversionDataReceived(attribution.ConversionData());
        break;
    case ConversionStatus::Failed:
        analyticsTracking->ConversionDataFail("Error conversion status have status failed.");
        break;
    case ConversionStatus::Unspecified:
        analyticsTracking->ConversionDataPending();
        break;
    }
}

void BusinessLogicService::FollowAdvertisements(IAdvertisementsService& advertisements)
{
    advertisements.AdImpression().Subscribe(
        subscriptions, [this](const Advertisements::IAdImpressionInfo& info) { TrackCustomAdImpression(info); });
    auto* rewarded = AdvertisementsServiceExtensions::GetRewardedController(&advertisements);
    // Either controller may be null; FollowFullscreenAds then does nothing.
    FollowFullscreenAds(AdvertisementsServiceExtensions::GetInterstitialController(&advertisements), "interstitial",
        "Interstitial", interstitialClicked);
    FollowFullscreenAds(rewarded, "rewarded", "Rewarded", rewardedClicked);
    // Fills are reported for rewarded ads alone.
    if (rewarded)
        rewarded->Ready().Subscribe(subscriptions, [this] { analyticsTracking->TrackAdFill("rewarded"); });
    // A banner has no showing to wait for here, so one lasting subscription counts its clicks.
    if (auto* banner = AdvertisementsServiceExtensions::GetBannerController(&advertisements))
        banner->Clicked().Subscribe(subscriptions, [this, banner] { TrackClick(*banner, "Banner"); });
}

// Listens for clicks only while an ad is up: WillShow opens the click subscription, and the first
// click or Finished closes it. However often an ad is tapped, it counts one click at most per
// showing.
template<class T>
void BusinessLogicService::FollowFullscreenAds(
    IAdUnitController<T>* controller, const char* adType, const char* name, Engine::Subscription& click)
{
    if (!controller)
        return;
    controller->WillShow().Subscribe(subscriptions, [this, controller, name, &click] {
        Log::InfoFormat("{0} :: {1}WillShow", "BusinessLogicService", name);
        click = controller->Clicked().Subscribe([this, controller, name, &click] {
            click.End();
            TrackClick(*controller, name);
        });
    });
    controller->Finished().Subscribe(subscriptions, [this, adType, name, &click](T& result) {
        Log::InfoFormat("{0} :: {1}Finished", "BusinessLogicService", name);
        // Needed for ads that end without a click, whose subscription would otherwise stay open.
        click.End();
        // Display is reported at the end, not when the ad appears, because only the result tells
        // success from failure.
        if (result.WasSuccess())
            analyticsTracking->TrackAdDisplay(adType, result.Placement());
        else
            analyticsTracking->TrackAdFail(adType, result.Placement());
    });
}

// The kind of click follows from the type of the provider at this moment. A missing provider casts
// to null and so counts as a mediation click.
void BusinessLogicService::TrackClick(const IAdUnitControllerBase& controller, const char* name)
{
    const auto* provider = controller.CurrentProvider();
    analyticsTracking->TrackAdClick(dynamic_cast<const Advertisements::ICrossPromoProvider*>(provider) != nullptr);
    Log::InfoFormat(
        "{0} :: {1}Clicked :: Current Provider Type => {2}", "BusinessLogicService", name, ClassName(provider));
}

void BusinessLogicService::TrackCustomAdImpression(const Advertisements::IAdImpressionInfo& info)
{
    if (Utility::ThreadUtility::IsMainThread()) {
        // Impressions that come before Initialize has run are dropped.
        if (adImpressionTracking)
            adImpressionTracking->TrackAdImpression(info);
        return;
    }
    // The caller's info may be gone by the time this runs, so the lambda takes a copy. The second
    // call then finds itself on the main thread and counts the impression.
    Utility::ThreadUtility::ExecuteOnMainThread([self = self, info = CustomAdImpressionInfo(info)] {
        if (self)
            self->TrackCustomAdImpression(info);
    });
}

// Billboards don't come through the AdImpression event, so their impression is put together here
// and sent down the same path. The module that is present decides the mediation: "ironsource"
// means LevelPlay, otherwise AppLovin MAX is assumed.
void BusinessLogicService::TrackBillboardImpression(const std::string& placement, double netRevenue)
{
    const bool isLevelPlay = ModuleInfo::CoreModuleInfo::HasKey("ironsource");
    TrackCustomAdImpression(
        CustomAdImpressionInfo(isLevelPlay ? AdRevenueMediation::VantorLevelPlay : AdRevenueMediation::AppLovinMax,
            placement, netRevenue, "gadsme", "gadsme", "gadsme"));
}

} // namespace BusinessLogic

void DescribeBusinessLogicService(Engine::Types& types)
{
    using namespace BusinessLogic;
    // Initialize looks for the services it follows only once, so they have to be up before it.
    types.Add<BusinessLogicService>("Halvern.BusinessLogic.BusinessLogicService")
        .Base<IBusinessLogicService>()
        .With(InitializeAfterServices<Attribution::IAttributionService, Social::IFacebookService,
            Firebase::IFirebaseRemoteConfigService, Advertisements::IAdvertisementsService>());
}

} // namespace Halvern
