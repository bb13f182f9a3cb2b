/*
 * Keeps an older static interface working on top of Core's services. StartQuixSDK creates one
 * persistent component, whose OnWake records itself in the current World and follows Core's start
 * and end. When Core is up, the events of the ad controllers and of the social network are passed
 * on to AllEvents, where game code listens. The static calls look up their service each time and
 * mostly do nothing when it is missing. Some old calls have no counterpart and throw.
 */
#include "Platform/LegacyFacade/QuixSDK.h"

#include "Core/Application/CoreModuleInfo.h"
#include "Core/Application/SystemLocaleProvider.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Core/Services/Interfaces/IFirebaseCrashlyticsService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIService.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace Thornlake::Quixline {

using namespace Halvern::Advertisements;
using Halvern::Log;
using Halvern::Attribution::IAttributionService;
using Halvern::Privacy::ConsentStatus;
using Halvern::Privacy::ConsentType;
using Halvern::Privacy::IConsentService;
using Halvern::TesterGUI::ITesterGUIService;

namespace {

// Shared by GetParameter and GetLocalParameter, which throw it whatever key is asked for.
constexpr const char* ConfigExceptionMessage =
    "Configuration from QuixSDK is no longer supported. Use Core.Config instead.";

// Kept in the current World instead of a C++ static, so the instance belongs to that World.
struct Statics {
    Engine::Ref<QuixSDK> instance;
};

// Not a plain query. A controller that is not ready is told to prepare the placement and is then
// asked again, so the answer is true at once only if preparing finishes within the call. A missing
// controller counts as not ready.
template<class Controller>
bool IsReady(Controller* controller, const std::string& placement)
{
    if (!controller)
        return false;
    if (!controller->IsReady())
        controller->Prepare(placement);
    return controller->IsReady();
}

template<class Controller>
void Show(Controller* controller, const std::string& placement)
{
    if (controller)
        controller->Show(placement);
}

} // namespace

// Does not start the SDK. The events live in the World and not in the component, so a handler can
// be attached before StartQuixSDK and still hear initializationStart.
QuixSDK::AllEvents& QuixSDK::Events()
{
    return Engine::World::Current().Room<AllEvents>();
}

// Relies on OnWake having run by the time AddComponent returns, as that is where the instance is
// set.
QuixSDK& QuixSDK::Instance()
{
    StartQuixSDK();
    return *Engine::World::Current().Room<Statics>().instance;
}

void QuixSDK::StartQuixSDK()
{
    // Makes repeated calls harmless: a second component would bind the ad events again and raise
    // them twice.
    if (Engine::World::Current().Room<Statics>().instance)
        return;
    Engine::SceneObject& object = Engine::SceneObject::Create("QuixSDK");
    object.Persist();
    object.AddComponent<QuixSDK>();
}

void QuixSDK::OnWake()
{
    Engine::World::Current().Room<Statics>().instance = this; // First: handlers of these events may ask for it.
    Events().initializationStart.Raise();
    // Core may have started before this component. That start is caught up with here, and the
    // subscription below covers later ones.
    if (Core::IsInitialized())
        OnCoreInitialization();
    Listen(Core::InitializationSucceeded(), [this] { OnCoreInitialization(); });
    // The subscriptions belong to controllers of services that are about to go, so they are
    // dropped beforehand. The next start of Core binds them anew.
    Listen(Core::WillDeinitialize(), [this] { adEvents.Clear(); });
}

void QuixSDK::OnApplicationPause(bool isNowPaused)
{
    // Raised before isPaused changes, and on each call with false, even if no pause came before
    // it.
    if (!isNowPaused)
        Events().backFromBackground.Raise();
    isPaused = isNowPaused;
}

void QuixSDK::OnCoreInitialization()
{
    Log::Info("QuixSDK :: OnCoreInitialization");
    if (auto* crashReports = Core::GetService<Halvern::Firebase::IFirebaseCrashlyticsService>()) {
        // Module versions become custom keys, so that a crash report tells which versions were
        // running.
        for (const auto& [id, version] : QuixCoreModules::Modules())
            crashReports->SetCustomKey(id, version);
    }
    // Stands before the social network part, which returns early when that service is missing.
    BindAdEvents();
    auto* socialNetwork = Core::GetService<Halvern::Social::IFacebookService>();
    if (!socialNetwork)
        return;
    const auto tell = [this] {
        socialNetworkStart = {};
        Events().fbInitComplete.Raise();
    };
    // The network's SDK may have finished already; then the event is raised at once instead of
    // waiting for a signal.
    if (socialNetwork->IsSdkInitialized())
        tell();
    else
        socialNetworkStart = socialNetwork->SdkInitialized().Subscribe(tell);
}

void QuixSDK::BindAdEvents()
{
    // Without this, a second start of Core would leave two subscriptions, and one closed ad would
    // raise interstitialClose twice.
    adEvents.Clear();
    // The target is held by reference, which works because it is a member of the World's AllEvents
    // and not a local of this method.
    const auto pass = [this](Event& from, Event& to) { from.Subscribe(adEvents, [&to] { to.Raise(); }); };
    AllEvents& events = Events();
    if (auto* interstitial = InterstitialController()) {
        // A failed result raises nothing here; interstitialFail comes from ShowFailed below.
        interstitial->Finished().Subscribe(adEvents, [&events](IInterstitialAdResult& result) {
            if (result.WasSuccess())
                events.interstitialClose.Raise();
            else
                Log::Info("Not invoking events on finish as the ad failed");
        });
        pass(interstitial->Showing(), events.interstitialDisplay);
        pass(interstitial->Clicked(), events.interstitialClick);
        pass(interstitial->ShowFailed(), events.interstitialFail);
    }
    if (auto* rewarded = RewardedController()) {
        // One finished ad raises exactly one of three events: no success gives videoFail, success
        // with a reward videoSuccess, and success without one videoCancel.
        rewarded->Finished().Subscribe(adEvents, [&events](IRewardedAdResult& result) {
            (!result.WasSuccess()          ? events.videoFail
                    : result.WasRewarded() ? events.videoSuccess
                                           : events.videoCancel)
                .Raise();
        });
        pass(rewarded->Clicked(), events.videoClick);
        pass(rewarded->Showing(), events.videoDisplay);
    }
    if (auto* banner = BannerController()) {
        pass(banner->Showing(), events.bannerDisplay);
        pass(banner->ShowFailed(), events.bannerDisplay);
    }
}

// Asked for anew each time and not stored, since services come and go with Core. Users of the
// three controllers below test them for null.
IAdvertisementsService* QuixSDK::AdService()
{
    return Core::GetService<IAdvertisementsService>();
}

IInterstitialController* QuixSDK::InterstitialController()
{
    return AdvertisementsServiceExtensions::GetInterstitialController(AdService());
}

IRewardedController* QuixSDK::RewardedController()
{
    return AdvertisementsServiceExtensions::GetRewardedController(AdService());
}

IBannerController* QuixSDK::BannerController()
{
    return AdvertisementsServiceExtensions::GetBannerController(AdService());
}

void QuixSDK::ShowRewarded(const std::string& placement)
{
    Show(RewardedController(), placement);
}

void QuixSDK::ShowInterstitial(const std::string& placement)
{
    Show(InterstitialController(), placement);
}

// The unnamed flag has no effect; it remains so that calls with two arguments still fit.
bool QuixSDK::IsRewardedReady(const std::string& placement, bool)
{
    return IsReady(RewardedController(), placement);
}

bool QuixSDK::IsInterstitialReady(const std::string& placement)
{
    return IsReady(InterstitialController(), placement);
}

void QuixSDK::ShowBanner(const std::string& placement)
{
    Show(BannerController(), placement);
}

void QuixSDK::HideBanner()
{
    if (auto* banner = BannerController())
        banner->Hide();
}

// The text takes the place of a placement, so it names the caller and not a spot in the game.
void QuixSDK::StartCachingInterstitial()
{
    if (auto* interstitial = InterstitialController())
        interstitial->Prepare("StartCachingInterstitial");
}

void QuixSDK::SetCustomUserId(const std::string& customUserId)
{
    if (auto* attribution = Core::GetService<IAttributionService>())
        attribution->SetCustomUserId(customUserId);
}

bool QuixSDK::InitializationComplete()
{
    return Core::IsInitialized();
}

void QuixSDK::ShowFPSCounter(float, float)
{
    if (auto* console = Core::GetService<ITesterGUIService>())
        console->ShowFPSCounter();
}

void QuixSDK::HideFPSCounter()
{
    if (auto* console = Core::GetService<ITesterGUIService>())
        console->HideFPSCounter();
}

std::string QuixSDK::GetDeviceRegion()
{
    return Halvern::SystemLocaleProvider::RegionInfo().TwoLetterISORegionName;
}

// Without a consent service the task ends without asking. Unlike ShowIdfaPopupInReview, it lets an
// exception reach whoever awaits it.
Engine::Task<> QuixSDK::ShowConsent()
{
    if (auto* consents = Core::GetService<IConsentService>())
        co_await consents->AskForConsentAsync(ConsentType::All);
}

// Tells whether waiting is over, not whether data arrived: Failed gives true, and so does a
// missing attribution service, for which ConversionData returns null.
bool QuixSDK::HasConversionData()
{
    const auto* attribution = Core::GetService<IAttributionService>();
    return !attribution || attribution->ConversionDataStatus() != Halvern::Attribution::ConversionStatus::Unspecified;
}

// Points into the service's own data, so it must not be kept beyond the life of that service.
const Halvern::Attribution::Parameters* QuixSDK::ConversionData()
{
    const auto* attribution = Core::GetService<IAttributionService>();
    return attribution ? &attribution->ConversionData() : nullptr;
}

void QuixSDK::ShowWifiSettings()
{
    namespace Bridge = Engine::Bridge;
    const auto activity = Bridge::ToObject(Bridge::Class("com.vantor.player.VantorPlayer")->Call("currentActivity"));
    // "<init>" is the JNI name of a constructor, so the inner call builds an Intent for Android's
    // Wi-Fi settings screen.
    activity->Call(
        "startActivity", Bridge::Class("android.content.Intent")->Call("<init>", "android.settings.WIFI_SETTINGS"));
}

// This and the next five methods throw instead of returning a made-up value, so a caller gets no
// answer from them.
void QuixSDK::TrackNoRewardedVideo(const std::string&)
{
    throw NotImplementedException();
}

std::string QuixSDK::GetAppId()
{
    throw NotImplementedException();
}

std::string QuixSDK::GetParameter(const std::string&)
{
    throw NotImplementedException(ConfigExceptionMessage);
}

std::string QuixSDK::GetLocalParameter(const std::string&)
{
    throw NotImplementedException(ConfigExceptionMessage);
}

bool QuixSDK::IsRewardedShowed()
{
    throw NotImplementedException("If you get this exception, please contact Tech");
}

void QuixSDK::ShowMoreGames()
{
    throw NotImplementedException("Please use Advertisements");
}

Engine::Task<> QuixSDK::ShowIdfaPopupInReview()
{
    const auto* advertisingId = Core::GetService<Halvern::Privacy::IAdvertisingIdService>();
    auto* consents = Core::GetService<IConsentService>();
    // A cached refusal is respected and the player is not asked again. With the other statuses the
    // request goes to the consent service.
    if (!advertisingId || !consents || advertisingId->GetCachedConsentStatus() == ConsentStatus::Denied)
        co_return;
    try {
        co_await consents->AskForConsentAsync(ConsentType::AdvertisingIdentifier);
    } catch (const std::exception&) {
        // The error stops here, so whoever awaits this task goes on as if the popup had closed.
        Log::Error("Error while showing popup");
    }
}

std::map<std::string, std::string> QuixCoreModules::Modules()
{
    return Halvern::ModuleInfo::CoreModuleInfo::Versions();
}

} // namespace Thornlake::Quixline

namespace Halvern {

// Lives in Halvern beside the other Describe functions, although the class belongs to another
// namespace. Component is its base because StartQuixSDK adds it to a scene object.
void DescribeQuixSDK(Engine::Types& types)
{
    types.Add<Thornlake::Quixline::QuixSDK>("Thornlake.Quixline.QuixSDK").Base<Engine::Component>();
}

} // namespace Halvern
