/*
 * Drives the attribution plug-in through the bridge: configures it, holds back its start until
 * consent is settled, and publishes what it reports. A start runs from StartAttributionProvider
 * through the consent check and the gathering of additional data to OnAdditionalDataGathered,
 * which calls startSDK. Messages come back through AppsFlyerListener, are stored in shared state
 * and then raised as events. That state belongs to the world and not to the service, so a service
 * made later in the same world sees a finished start and does not repeat it.
 */
#include "Platform/Attribution/AppsFlyerService.h"

#include "Core/Names.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IApplicationMetadataService.h"
#include "Core/Services/Interfaces/IFirebaseMessagingService.h"
#include "Core/Services/Interfaces/IFirebaseService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Platform/Consent/AdvertisingIdStatus.h"
#include "Platform/JsonTexts.h"

namespace Halvern {
namespace Attribution {
namespace {

// Outlives the services: the plug-in starts once in the life of the program, and tells everything once.
struct Shared {
    ConversionStatus conversionDataStatus = ConversionStatus::Unspecified;
    DeepLinkStatus deepLinkDataStatus = DeepLinkStatus::Unspecified;
    Parameters conversionData;
    Parameters deepLinkData;
    bool hasConversionData = false;
    // True while isAttributionProviderStarted is still false means that additional data is being
    // gathered. Both are true once startSDK is due.
    bool appsFlyerStarted = false;             // Or about to be.
    bool isAttributionProviderStarted = false; // What was gathered has been sent.
};

Shared& Statics()
{
    return Engine::World::Current().Room<Shared>();
}

template<class... Args>
void Call(const char* method, const Args&... arguments)
{
    // Looking up the class and calling it both stand inside Try, so a failure of either is treated
    // alike. Nothing is returned: callers go on without knowing whether the plug-in took the call.
    Engine::Bridge::Try([&] { Engine::Bridge::Class(AppsFlyerService::SdkClassName)->Call(method, arguments...); });
}

// How the plug-in numbers the networks; 0 for one that it does not know.
int NetworkCodeOf(AdRevenueMediation mediation)
{
    switch (mediation) {
    case AdRevenueMediation::VantorLevelPlay:
        return 2;
    case AdRevenueMediation::AppLovinMax:
        return 3;
    case AdRevenueMediation::Custom:
        return 13;
    case AdRevenueMediation::Direct:
        return 14;
    default:
        return 0;
    }
}

} // namespace

bool AppsFlyerConfigNode::IsValid() const
{
    // The identifier matters only with invitations on. "ab12" passes, "abc" does not; an empty one
    // gets its own warning.
    if (userInviteAttribution && oneLinkId.empty()) {
        Log::Warning("AppsFlyerConfigNode :: IsValid :: one link ID is empty.");
        return false;
    }
    if (userInviteAttribution && oneLinkId.size() != 4) {
        Log::Warning("AppsFlyerConfigNode :: IsValid :: one link ID didn't contain the correct format, and should have "
                     "4 characters.");
        return false;
    }
    return ConfigNode::IsValid();
}

void AppsFlyerService::Initialize()
{
    configNode = Core::Config().GetDeserializedPropertyTree<AppsFlyerConfigNode>(AppsFlyerConfigNode::ConfigKey);
    AppsFlyerListener& listener = AppsFlyerListener::GetOrCreate();
    // The handlers are in place before initSDK, so a message sent from then on finds them.
    listener.ConversionDataSuccess.Subscribe(
        subscriptions, [this](const std::string& text) { OnConversionDataSuccess(text); });
    listener.ConversionDataFail.Subscribe(
        subscriptions, [this](const std::string& error) { OnConversionDataFail(error); });
    listener.DeepLinkReceived.Subscribe(
        subscriptions, [this](const DeepLinkEventArgs& arguments) { OnDeepLink(arguments); });

    using Metadata::IApplicationMetadataService;
    // The object's name tells the plug-in where to send its messages, so it must be that of the
    // listener.
    Call("initSDK", configNode->devKey,
        Core::Ask<IApplicationMetadataService>(&IApplicationMetadataService::StoreApplicationIdentifier),
        listener.Object().Name());
    Call("subscribeForDeepLink");
    Call("setIsDebug", configNode->debugMode);
    Call("enableTCFDataCollection", true);
    // After an earlier finished start only the token subscription needs renewing. Otherwise a
    // start asked for too early is made up for now, or the automatic one runs. With
    // startAutomatically and startRequiresCustomUserId both true and no identifier yet, nothing
    // starts here; SetCustomUserId does it later.
    if (IsAttributionProviderStarted())
        SetUninstallToken();
    else if (isStartWanted
        || (configNode->startAutomatically && (hasCustomUserId || !configNode->startRequiresCustomUserId)))
        StartAttributionProvider();
}

// A start caught while gathering has the flags true and false, so the first falls back to false
// and the next service can begin again. After a finished start both are true and stay so.
void AppsFlyerService::Deinitialize()
{
    // Nobody will bring the rest of a start that is under way.
    Statics().appsFlyerStarted = Statics().isAttributionProviderStarted;
    // The listener survives this service, and the handlers capture this; left subscribed, they
    // would call into a service that is gone.
    subscriptions.Clear();
    waitingForConsent = {};
    waitingForToken = {};
}

void AppsFlyerService::StartAttributionProvider()
{
    if (!configNode) { // Before its own start, which sees to it then.
        isStartWanted = true;
        return;
    }
    // This flag is set before gathering begins, so a second call during the wait ends here too.
    if (Statics().appsFlyerStarted)
        return Log::Info("AppsFlyerService :: StartAttributionProvider :: already started");
    if (!HasRequiredConsents()) {
        Log::Info("AppsFlyerService :: StartAttributionProvider :: Waiting for consent");
        Core::Try<Privacy::IConsentService>([this](auto& consents) {
            waitingForConsent =
                consents.ConsentChanged().Subscribe([this](Privacy::ConsentType type) { OnConsentChanged(type); });
        });
        // The sources are made already during the wait. The later gathering finds them, since
        // CreateDataSources works once.
        return additionalDataController.CreateDataSources();
    }
    Log::Info("AppsFlyerService :: StartAttributionProvider");
    Statics().appsFlyerStarted = true;
    std::string userId;
    // The Firebase identifier stands in only if the game has set none and the configuration
    // demands none. An empty one is not sent on.
    if (!hasCustomUserId && !configNode->startRequiresCustomUserId)
        userId = Core::Ask<Firebase::IFirebaseService>(&Firebase::IFirebaseService::AppInstanceId);
    if (!userId.empty()) {
        Log::Info("AppsFlyerService :: StartAttributionProvider :: Set custom user id");
        Call("setCustomerUserId", userId);
    }
    // The start continues in OnAdditionalDataGathered, which may run long after this method has
    // returned.
    additionalDataController.GetAdditionalData(
        [this](const Parameters& additionalData) { OnAdditionalDataGathered(additionalData); });
}

bool AppsFlyerService::HasRequiredConsents()
{
    // Until the user has been asked about everything, the status counts as Unknown, whatever the
    // single answers say.
    const auto status = Core::Ask<Privacy::IConsentService>([](auto& consents) {
        return consents.DidAskForConsent(Privacy::ConsentType::All) ? Privacy::AdvertisingIdStatusOf(consents)
                                                                    : Privacy::ConsentStatus::Unknown;
    });
    if (status == Privacy::ConsentStatus::Unavailable)
        Log::Warning("AppsFlyerService :: HasRequiredConsents :: Advertising ID Consent Status Unavailable. Check "
                     "Consent Service configuration AppsFlyer required Advertising Id consent for proper working.");
    // The start needs a settled answer, not a yes: Granted, Denied and Unavailable all let it go
    // on, and only Unknown holds it back.
    return status != Privacy::ConsentStatus::Unknown;
}

void AppsFlyerService::OnConsentChanged(Privacy::ConsentType type)
{
    Log::InfoFormat("AppsFlyerService :: ConsentChanged :: {0}", type);
    // A change may concern another consent while this one is still open, so the whole check is
    // repeated and the type is merely logged.
    if (!HasRequiredConsents())
        return;
    waitingForConsent = {};
    StartAttributionProvider();
}

void AppsFlyerService::OnAdditionalDataGathered(const Parameters& additionalData)
{
    // That nobody has anything to add is no problem of the game's.
    if (additionalData.empty())
        Log::Info("AppsFlyerService :: SetAdditionalData :: Additional data is empty.");
    else
        SetAdditionalData(additionalData);
    // Set before the event below, so a handler that asks IsAttributionProviderStarted gets true.
    // Additional data and the invitation link go to the plug-in before startSDK, so that they are
    // there for its first report.
    Statics().isAttributionProviderStarted = true;
    SetUserInviteAttribution();
    Call("startSDK");
    SetUninstallToken();
    Log::Info("AppsFlyerService :: AttributionProviderStarted");
    attributionProviderStarted.Raise();
}

void AppsFlyerService::SetUserInviteAttribution()
{
    // IsValid is asked again here because a bad identifier turns off just the invitation link; the
    // start itself goes on.
    if (!configNode->userInviteAttribution || !configNode->IsValid())
        return;
    Log::InfoFormat("AppsFlyerService :: SetUserInviteAttribution :: {0}", configNode->oneLinkId);
    Call("setAppInviteOneLinkID", configNode->oneLinkId);
}

void AppsFlyerService::SetUninstallToken()
{
    // Covers both orders of events: a token that is already known is sent at once, and one that
    // comes or changes later arrives through the subscription. A repeated call replaces the
    // earlier subscription.
    Core::Try<Firebase::IFirebaseMessagingService>([this](auto& messaging) {
        waitingForToken = messaging.TokenReceived().Subscribe(
            [](const std::string& token) { Call("updateServerUninstallToken", token); });
        if (!messaging.PushToken().empty())
            Call("updateServerUninstallToken", messaging.PushToken());
    });
}

void AppsFlyerService::SetCustomUserId(const std::string& customUserId)
{
    // Remembered even before Initialize, which reads it to decide whether the automatic start may
    // run.
    hasCustomUserId = true;
    Call("setCustomerUserId", customUserId);
    // Starts only where the automatic start was waiting for this identifier. IsInitialized comes
    // first because configNode is not there earlier. A second identifier is passed on too, but the
    // start then ends at its own check.
    if (IsInitialized() && configNode->startAutomatically && configNode->startRequiresCustomUserId)
        StartAttributionProvider();
}

void AppsFlyerService::SendEvent(const std::string& eventName, const Parameters& parameters)
{
    Call("sendEvent", eventName, Json::SerializeToString(parameters));
}

void AppsFlyerService::LogAdRevenue(const std::string& monetizationNetwork, AdRevenueMediation mediation,
    double revenue, const std::string& revenueCurrency, const Parameters& revenueParameters)
{
    // Custom gives 13 and is logged; a mediation without a case gives 0, and its revenue is not
    // sent.
    const int network = NetworkCodeOf(mediation);
    if (network == 0)
        return Log::Warning("AppsFlyerService :: LogAdRevenue :: AppsFlyer will not log ad revenue for mediation type "
                            "other.");
    // The currency goes before the amount here, the reverse of this method's own parameters.
    Call("logAdRevenue", monetizationNetwork, network, revenueCurrency, revenue,
        Json::SerializeToString(revenueParameters));
}

void AppsFlyerService::SetAdditionalData(const Parameters& additionalData)
{
    // For direct callers; OnAdditionalDataGathered does not come here with an empty set.
    if (additionalData.empty())
        return Log::Warning("AppsFlyerService :: SetAdditionalData :: Additional data is empty.");
    Log::InfoFormat(
        "AppsFlyerService :: SetAdditionalData :: Setting  '{0}' additional data parameters.", additionalData.size());
    Call("setAdditionalData", Json::SerializeToString(additionalData));
}

bool AppsFlyerService::IsAttributionProviderStarted() const
{
    return Statics().isAttributionProviderStarted;
}

ConversionStatus AppsFlyerService::ConversionDataStatus() const
{
    return Statics().conversionDataStatus;
}

DeepLinkStatus AppsFlyerService::DeepLinkDataStatus() const
{
    return Statics().deepLinkDataStatus;
}

std::string AppsFlyerService::UniqueDeviceId() const
{
    std::string id;
    Engine::Bridge::Try(
        [&id] { id = Engine::Bridge::ToText(Engine::Bridge::Class(SdkClassName)->Call("getAppsFlyerId")); });
    return id;
}

const Parameters& AppsFlyerService::ConversionData() const
{
    return Statics().conversionData;
}

const Parameters& AppsFlyerService::DeepLinkData() const
{
    return Statics().deepLinkData;
}

void AppsFlyerService::OnConversionDataSuccess(const std::string& text)
{
    Log::InfoFormat("AppsFlyerService :: OnConversionDataSuccess :: conversionData={0}", text);
    std::string problem;
    try {
        // The text is parsed completely before the assignment, so one that cannot be read leaves
        // earlier data and its flag untouched.
        Statics().conversionData = TextsOf(*Json::GetPropertyTreeFromJson(text));
        Statics().hasConversionData = true;
    } catch (const InvalidJsonFormatException& exception) {
        problem = exception.what();
        Log::WarningFormat(
            "AppsFlyerService :: OnConversionDataSuccess :: Exception while parsing conversion data={0}", problem);
    }
    // Stored before the events, so that their handlers read the new status.
    Statics().conversionDataStatus =
        Statics().hasConversionData ? ConversionStatus::Received : ConversionStatus::Failed;
    if (Statics().hasConversionData)
        conversionDataReceived.Raise(Statics().conversionData);
    else
        conversionDataFailed.Raise(problem);
}

void AppsFlyerService::OnConversionDataFail(const std::string& error)
{
    Log::InfoFormat("AppsFlyerService :: OnConversionDataFail :: error={0}", error);
    // Conversion data received earlier stays; just the status changes.
    Statics().conversionDataStatus = ConversionStatus::Failed;
    conversionDataFailed.Raise(error);
}

void AppsFlyerService::OnDeepLink(const DeepLinkEventArgs& arguments)
{
    // Comes from a status the listener does not know; the last known one is kept.
    if (arguments.status == DeepLinkStatus::Unspecified)
        return;
    Statics().deepLinkDataStatus = arguments.status;
    if (arguments.status == DeepLinkStatus::NotFound)
        return deepLinkDataFailed.Raise("Deep link not found");
    if (arguments.status == DeepLinkStatus::Error)
        return deepLinkDataFailed.Raise("Deep link Error:  " + arguments.error);
    // Of the values the listener gives, only Found gets this far. NotFound and Error leave the
    // parameters of an earlier link in place.
    Statics().deepLinkData = arguments.deepLink;
    deepLinkDataReceived.Raise(Statics().deepLinkData);
}

} // namespace Attribution

void DescribeAppsFlyerService(Engine::Types& types)
{
    using namespace Attribution;
    using Metadata::ImportedId;
    types.Add<AppsFlyerConfigNode>("Halvern.Attribution.AppsFlyerConfigNode")
        .Base<ConfigNode>()
        .Field("devKey", &AppsFlyerConfigNode::devKey, ImportedId("appsflyer_dev_key"))
        .Field("startAutomatically", &AppsFlyerConfigNode::startAutomatically)
        .Field("startRequiresCustomUserId", &AppsFlyerConfigNode::startRequiresCustomUserId)
        .Field("userInviteAttribution", &AppsFlyerConfigNode::userInviteAttribution)
        .Field("oneLinkId", &AppsFlyerConfigNode::oneLinkId)
        .Field("debugMode", &AppsFlyerConfigNode::debugMode)
        .Field("storeVariant", &AppsFlyerConfigNode::storeVariant, ImportedId(ImportedId::Store));
    // The Firebase services are not required, but must come first if present: Initialize may start
    // at once and then asks them for the instance identifier and the push token.
    types.Add<AppsFlyerService>("Halvern.Attribution.AppsFlyerService")
        .Base<IAttributionService>()
        .With(RequiredServices<Privacy::IConsentService, Privacy::IAdvertisingIdService,
            Metadata::IApplicationMetadataService>())
        .With(InitializeAfterServices<Firebase::IFirebaseService, Firebase::IFirebaseMessagingService>());
}

} // namespace Halvern
