#pragma once

#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Engine/Objects/Component.h"

#include <map>
#include <stdexcept>
#include <string>

namespace Thornlake::Quixline {

struct NotImplementedException : std::logic_error {
    explicit NotImplementedException(const std::string& message = {})
        : std::logic_error(message)
    {
    }
};

// The publisher's older kit as it looked to games, on top of the framework's services. New code uses those: what is
// marked says where to go, and what cannot be called any more does not compile.
//
// The one component keeps the events bound, and comes with the first use. Without a service, its operations do nothing.
class QuixSDK final : public Engine::Component {
public:
    using Event = Engine::Event<>;

    static Event& VideoSuccessEvent() { return Events().videoSuccess; } // Rewarded.
    static Event& VideoFailEvent() { return Events().videoFail; }
    static Event& VideoCancelEvent() { return Events().videoCancel; } // Seen, but not to its end.
    static Event& VideoDisplayEvent() { return Events().videoDisplay; }
    static Event& VideoClickEvent() { return Events().videoClick; }
    static Event& InterstitialCloseEvent() { return Events().interstitialClose; }
    static Event& InterstitialDisplayEvent() { return Events().interstitialDisplay; }
    static Event& InterstitialClickEvent() { return Events().interstitialClick; }
    static Event& InterstitialFailEvent() { return Events().interstitialFail; }
    static Event& BannerDisplayEvent() { return Events().bannerDisplay; } // Also when that has failed.
    [[deprecated]] static Event& InitializationStartEvent() { return Events().initializationStart; }
    [[deprecated]] static Event& BackFromBackgroundEvent() { return Events().backFromBackground; }
    [[deprecated]] static Event& FbInitComplete() { return Events().fbInitComplete; }

    static QuixSDK& Instance();
    static void StartQuixSDK();

    static Halvern::Advertisements::IAdvertisementsService* AdService();
    static Halvern::Advertisements::IInterstitialController* InterstitialController();
    static Halvern::Advertisements::IRewardedController* RewardedController();
    static Halvern::Advertisements::IBannerController* BannerController();

    static void ShowRewarded(const std::string& placement);
    static void ShowInterstitial(const std::string& placement);
    // These two begin to load one when none is ready.
    static bool IsRewardedReady(const std::string& placement, bool withCP);
    static bool IsInterstitialReady(const std::string& placement);
    static void ShowBanner(const std::string& placement = "default_banner");
    static void HideBanner();
    [[deprecated("Please use Advertisements")]] static void StartCachingInterstitial();

    [[gnu::error("Method is obsolete, use method from IAttributionService instead of this method.")]] static void
    SetCustomUserId(const std::string& customUserId);
    [[deprecated("Please use Core.IsInitialized instead.")]] static bool InitializationComplete();
    [[deprecated("Please use TesterGUI module instead")]] static void ShowFPSCounter(float x, float y);
    [[deprecated("Please use TesterGUI module instead")]] static void HideFPSCounter();
    [[deprecated]] static void SetReviewMode(bool) { }
    [[deprecated("Please use SystemLocaleProvider and its TwoLetterISORegionName")]] static std::string
    GetDeviceRegion();
    [[deprecated("Method is obsolete, please use Core Contents service")]] static Engine::Task<> ShowConsent();
    // True as well when there will never be any.
    [[deprecated("Property is obsolete, use property from IAttributionService instead of this property.")]] static bool
    HasConversionData();
    // None without an attribution service.
    [[deprecated("Property is obsolete, use property from IAttributionService instead of this "
                 "property.")]] static const Halvern::Attribution::Parameters*
    ConversionData();
    static void ShowWifiSettings();

    // All of these throw NotImplementedException.
    [[gnu::error("Method is obsolete")]] static void TrackNoRewardedVideo(const std::string& placement);
    [[gnu::error("Please use other means of obtainig Id such as Appliction Medatada")]] static std::string GetAppId();
    [[deprecated("Configuration from QuixSDK is no longer supported. Use Core.Config instead.")]] static std::string
    GetParameter(const std::string& key);
    [[deprecated("Configuration from QuixSDK is no longer supported. Use Core.Config instead.")]] static std::string
    GetLocalParameter(const std::string& key);
    [[gnu::error("Please use Advertisements")]] static bool IsRewardedShowed();
    [[deprecated("Please use Advertisements")]] static void ShowMoreGames();

    // Asks for the advertising identifier, unless the user has denied it.
    [[deprecated("Please use Advertising id")]] Engine::Task<> ShowIdfaPopupInReview();

    void OnWake() override;
    void OnApplicationPause(bool isNowPaused) override;

private:
    struct AllEvents {
        Event videoSuccess, videoFail, videoCancel, videoDisplay, videoClick;
        Event interstitialClose, interstitialDisplay, interstitialClick, interstitialFail, bannerDisplay;
        Event initializationStart, backFromBackground, fbInitComplete;
    };
    static AllEvents& Events();

    void OnCoreInitialization();
    void BindAdEvents();

    bool isPaused = false;
    Engine::Subscriptions adEvents;
    Engine::Subscription socialNetworkStart;
};

// The modules of the framework: their versions by their ids.
struct QuixCoreModules {
    static std::map<std::string, std::string> Modules();
};

} // namespace Thornlake::Quixline
