#pragma once

#include "Engine/Base/Hold.h"
#include "Game/Base/IVideos.h"
#include "Game/Front/Monetisation/InterstitialIntervals.h"

#include <string>

namespace Halvern::Advertisements {
class IRewardedAdResult;
} // namespace Halvern::Advertisements
namespace Utils::Localizations {
struct KeyWithDefault;
}

// The game's one door to advertisements and to what the remote values say of them: when an interstitial may come, what
// a rewarded video pays, whether there are banners. One in the game scene; it starts when the framework has.
class QuixPluginsBinding final : public Component, public IVideos, public InterstitialSettings {
public:
    // None, after an error is logged, when no loaded scene has one.
    static QuixPluginsBinding* Instance();

    // The remote values are loaded.
    static bool IsReady();
    // After every attempt to read the remote values, whether there were any or not.
    static Event<>& InitializationEvent();
    // The store does not have this build yet: no advertisement comes by itself.
    static bool IsInReviewMode();

    // Rewarded videos. These two are for those who only count; who asks for one gets an answer of his own.
    static Event<BonusType>& OnVideoWatchedAction();
    static Event<BonusType>& OnVideoFailedEvent();
    bool IsVideoAvailable(BonusType bonus) const override;
    bool IsOffered() const override { return !IsInReviewMode(); }
    // The game stands still and silent until the video is over, or for some seconds when none comes.
    bool ShowVideo(BonusType bonus, Answer answer = {}, bool takesTicket = true) override;
    // The three ends of an open request.
    void VideoWatchedWithSuccess();
    void VideoWatchingCanceled();
    void VideoWatchingFailed();

    // Each question counts as an occasion, so ask only when one is to show.
    bool CanShowInterstitialAds() const;
    // Without asking whether it is due. True when one was started.
    bool ShowInterstitialAd(bool showWaitingScreen = true);
    bool IsInterstitialReady() const;
    void ResetInterstitial(bool counter = true, bool time = true) const;
    void ForceInterstitialOnNextShow(bool resetAlsoTime = false) const;
    // After some seconds of real time: the offer of a video, or an interstitial, or nothing.
    void TryShowInterstitialByAdBreak(float delay = 1);

    static Event<>& BannerDisplayEvent();
    static Event<>& BannerHideEvent();
    // Whether banners are allowed now; it shows once one is loaded.
    bool ShowBanner() const;
    void HideBanner() const;
    static bool AreBannersEnabled();
    static bool AreGameplayBannersEnabled(); // On the windows that the player plays under, too.

    // Asks to be allowed to send messages.
    void RegisterPush() const;
    // Where the player changes what he has allowed.
    void ShowRODO();
    // Opens the game's page in the store. False when that cannot be opened.
    bool DisplayAppReviewPage() const;

    void OnWake() override;
    void OnStart() override;
    void OnDestroyed() override;

    // Authored, like the InterstitialSettings; remote values go before them.
    bool END_AD_DEPENDENCY = true;   // "and" counts as "AND" for the remote dependency of count and time.
    bool END_AD_BLOCK_BANNER = true; // No banner before the first interstitial.
    bool disableAllAds = false;

private:
    void StartQuixSDK();
    void ListenToAds();
    void ReadRemoteValues();
    void ReadInterstitialValues();

    void HoldGame();
    void ReleaseGame();
    Routine CacheVideoAdAndShow(BonusType bonus);
    void VideoFinished(const Halvern::Advertisements::IRewardedAdResult& result);
    void EndWithoutReward(const Utils::Localizations::KeyWithDefault& message);

    void PrepareBeforeInterstitial(bool showWaitingScreen);
    void InterstitialShowSuccessful();
    void InterstitialClick();
    void InterstitialFinished(bool wasShown);
    void EndForgottenInterstitial();
    Routine InterstitialWaitingScreen();
    void HideInterstitialWaitingScreen();

    bool isInitialized = false;
    bool hearsVideos = false; // Otherwise the game would stand still after one.

    BonusType bonusType = BonusType::none; // Of the open request.
    RoutineHandle waitingForVideo;
    Answer answerVideo;
    Engine::Hold time;
    Engine::Hold videoSilence;

    bool wasShowedInterstitial = false; // It is under way.
    bool isInterstitialOnScreen = false;
    Engine::Hold interstitialSilence;
    RoutineHandle waitingScreen;
};
