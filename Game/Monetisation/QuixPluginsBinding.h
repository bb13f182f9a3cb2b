#pragma once

#include "Game/Monetisation/BonusType.h"
#include "Game/Names.h"

#include <functional>

namespace Utils::Localizations {
struct KeyWithDefault;
}

// The game's one door to advertisements. One in the game scene; it starts when the framework has.
//
// The game has no advertisement service: a ticket pays in place of a video, and no interstitial ever shows.
class QuixPluginsBinding final : public Component {
public:
    // None, after an error is logged, when no loaded scene has one.
    static QuixPluginsBinding* Instance();

    // The remote values are loaded.
    static bool IsReady();
    // After every attempt to read the remote values, whether there were any or not.
    static Event<>& InitializationEvent();
    // The build is newer than the one in the store, which only remote values could tell.
    static bool IsInReviewMode() { return false; }

    static Event<BonusType>& OnVideoWatchedAction();
    static Event<BonusType>& OnVideoFailedEvent();

    bool IsVideoAvailable(BonusType bonus) const;
    // One of the two events answers, perhaps before this returns. False when the request was not taken, since another
    // one is open: then no answer comes.
    bool ShowVideo(BonusType bonus);
    // For those who must tell their own answer from another's: sets the flag before an answer can come, and clears it
    // when none will. Does nothing while it is set; the caller clears it at the answer.
    static void AskForVideo(BonusType bonus, bool& isAsking);
    // The three ends of an open request.
    void VideoWatchedWithSuccess();
    void VideoWatchingCanceled();
    void VideoWatchingFailed();

    bool CanShowInterstitialAds() const { return false; }
    // True when one was started.
    bool ShowInterstitialAd(bool /*showWaitingScreen*/ = true) const { return false; }
    // After some seconds of real time, where interstitials are allowed.
    void TryShowInterstitialByAdBreak(float /*delay*/ = 1) const { }

    // Opens the game's page in the store, when a remote value tells where that is.
    void DisplayAppReviewPage() const;

    void OnStart() override;

    // Of whoever can show videos: begins one, and later calls one of the three ends.
    std::function<void(BonusType)> startVideo;

private:
    void StartQuixSDK();
    void EndWithoutReward(const Utils::Localizations::KeyWithDefault& message);

    bool isInitialized = false;
    BonusType bonusType = BonusType::none; // Of the open request.
};
