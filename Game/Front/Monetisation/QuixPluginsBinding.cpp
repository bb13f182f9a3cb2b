/*
 * Carries requests for rewarded videos, interstitials and banners to the advertisement service,
 * and turns to the publisher's own promotion when the service has no video or interstitial ready.
 * OnStart listens first, since the start of the services may report the remote values at once. A
 * video request is open while bonusType is not none; the first end to arrive closes it, lets the
 * game move and answers the caller. An interstitial is under way while wasShowedInterstitial is
 * set. Events and banner switches lie in the world's Shared.
 */
#include "Game/Front/Monetisation/QuixPluginsBinding.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IFirebaseMessagingService.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Application/Application.h"
#include "Engine/Objects/World.h"
#include "Engine/Sound/Mixer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/LocalizeString.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/EventManager.h"
#include "Game/Front/Monetisation/EventSystemController.h"
#include "Game/Front/Monetisation/GameplayInterstitials.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppController.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppPanel.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Front/Monetisation/ReviewMode.h"
#include "Game/Front/Screens/Menus/AdBrakeWindow.h"
#include "Game/Front/Screens/Menus/QuestionWindow.h"
#include "Game/Front/Screens/Widgets/WaitingWindow.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"

#include <utility>

namespace LocalizeKeys = Utils::Localizations::LocalizeKeys;
using Utils::Localizations::LocalizeString::GetLocalize;
using namespace Halvern::Advertisements;

namespace {

constexpr const char* InterstitialPlacement = "GAME";
constexpr float PollInterval = 0.5f; // Seconds of real time.
// The first poll comes at once and the last is not followed by a wait: 14 polls make 13 waits of
// 0.5, so 6.5 seconds.
constexpr int Polls = 14;
// With a video of our own to fall back on the wait is shorter: 11 waits, 5.5 seconds.
constexpr int PollsBeforeOwnVideo = 12;
constexpr float LongestWaitingScreen = 5; // Seconds of game time.

// What outlives a binding when the game scene is loaded anew.
struct Shared {
    Ref<QuixPluginsBinding> instance;
    Event<> initialization;
    Event<BonusType> videoWatched;
    Event<BonusType> videoFailed;
    Event<> bannerDisplay;
    Event<> bannerHide;
    bool areBannersEnabled = false;
    bool areGameplayBannersEnabled = false;
    // Set by InterstitialFinished and not taken back, so a reloaded scene does not hold banners
    // back again.
    bool wasInterstitialShown = false;
};

Shared& TheShared()
{
    return World::Current().Room<Shared>();
}

// Each is none, too, while the service throws.
template<class Controller>
Controller* Find(Controller* (*get)(IAdvertisementsService*))
{
    return Core::Ask<IAdvertisementsService>([get](IAdvertisementsService& ads) { return get(&ads); });
}

IInterstitialController* Interstitials()
{
    return Find(&AdvertisementsServiceExtensions::GetInterstitialController);
}

IRewardedController* Videos()
{
    return Find(&AdvertisementsServiceExtensions::GetRewardedController);
}

IBannerController* Banners()
{
    return Find(&AdvertisementsServiceExtensions::GetBannerController);
}

} // namespace

QuixPluginsBinding* QuixPluginsBinding::Instance()
{
    Ref<QuixPluginsBinding>& instance = TheShared().instance;
    if (!instance)
        instance = Scenes::FindFirst<QuixPluginsBinding>();
    if (!instance)
        Log::Error("[Pemble] QuixPluginsBinding not found!");
    return instance.Get();
}

bool QuixPluginsBinding::IsReady()
{
    return RemoteValue::IsRemoteConfigLoaded();
}

Event<>& QuixPluginsBinding::InitializationEvent()
{
    return TheShared().initialization;
}

bool QuixPluginsBinding::IsInReviewMode()
{
    return ReviewMode::IsOn();
}

void QuixPluginsBinding::OnWake()
{
    IVideos::Ins = this;
    // ReadInterstitialValues later takes this field as its default: in these projects banners need
    // not wait, unless a remote value says so.
    if (MultiProjectTypeConfig::ItsProjectType(
            {MultiProjectTypeEnum::Xandrovel, MultiProjectTypeEnum::Arvenholt, MultiProjectTypeEnum::Dunmarrow}))
        END_AD_BLOCK_BANNER = false;
}

void QuixPluginsBinding::OnStart()
{
    // Success and failure lead to the same reading: without a table the getters give their
    // defaults, and those who wait for InitializationEvent are told either way.
    Listen(RemoteValue::RemoteConfigLoadingSucceeded(), [this] { ReadRemoteValues(); });
    Listen(RemoteValue::RemoteConfigLoadingFailed(), [this] { ReadRemoteValues(); });
    Listen(DisplayAppController::InterstitialClickEvent(), [this] { InterstitialClick(); });
    Listen(DisplayAppController::InterstitialCloseEvent(), [this] { InterstitialFinished(true); });
    Listen(DisplayAppController::VideoCloseEvent(), [this] { VideoWatchedWithSuccess(); });
    Listen(Core::InitializationSucceeded(), [this] { StartQuixSDK(); });
    // A binding from a newly loaded scene may come after the event has been raised, so it starts
    // by itself.
    if (Core::IsInitialized())
        StartQuixSDK();
    else if (!Core::UI() || !Core::UI()->IsInitialized())
        Core::Initialize(); // Once there are windows, a start that has failed must not be tried again: they would go.
}

void QuixPluginsBinding::OnDestroyed()
{
    // A scene that goes while a video is on would otherwise leave the player's input switched off.
    ReleaseGame();
}

// Each start of the services brings new ones.
void QuixPluginsBinding::StartQuixSDK()
{
    isInitialized = true;
    ListenToAds();
    // InitializeAndFetch logs an error while a fetch runs. With a table already loaded it raises
    // success within this call, so the listeners of OnStart must be in place.
    if (!RemoteValue::IsFetching())
        RemoteValue::InitializeAndFetch();
}

void QuixPluginsBinding::ListenToAds()
{
    if (auto* interstitial = Interstitials()) {
        Listen(interstitial->Clicked(), [this] { InterstitialClick(); });
        Listen(interstitial->Showing(), [this] { InterstitialShowSuccessful(); });
        Listen(interstitial->Finished(),
            [this](const IInterstitialAdResult& result) { InterstitialFinished(result.WasSuccess()); });
    }
    auto* rewarded = Videos();
    // Without a controller now, nobody would hear a later one finish; IsVideoAvailable then says
    // no until the next start of the services.
    hearsVideos = rewarded != nullptr;
    if (rewarded) {
        Listen(rewarded->Showing(), [this] {
            // ReleaseGame is what switches input on again, and without an open request the end of
            // this video would not reach it.
            if (bonusType != BonusType::none)
                EventSystemController::SetEventSystem(false);
        });
        Listen(rewarded->Finished(), [this](const IRewardedAdResult& result) { VideoFinished(result); });
    }
    if (auto* banner = Banners())
        Listen(banner->Showing(), [] { BannerDisplayEvent().Raise(); });
    if (auto* ui = Core::UI()) {
        Listen(ui->WindowWillShow(), [this](const Halvern::UI::IWindow& window) {
            if (window.Key() == WindowKeys::Gameplay)
                EndForgottenInterstitial();
        });
    }
}

void QuixPluginsBinding::ReadRemoteValues()
{
    // InitializationEvent comes last, so that its listeners find the intervals and the review mode
    // up to date.
    ReadInterstitialValues();
    ReviewMode::Update();
    InitializationEvent().Raise();
}

void QuixPluginsBinding::ReadInterstitialValues()
{
    using Remote = RemoteValue;
    // This key has a standard of its own, 0, which replaces the authored number when there is no
    // remote one; the next four keep their field's value instead.
    END_AD_FREE_GAMES = Remote::GetParameter(RemoteKeys::FreeGames);
    END_AD_INTERVAL = Remote::GetParameter(RemoteKeys::Interval, END_AD_INTERVAL);
    END_AD_TIME_INTERVAL = Remote::GetParameter(RemoteKeys::TimeInterval, END_AD_TIME_INTERVAL);
    END_AD_START_TIME_INTERVAL = Remote::GetParameter(RemoteKeys::StartTimeInterval, END_AD_START_TIME_INTERVAL);
    END_AD_BLOCK_BANNER = Remote::GetParameter(RemoteKeys::BlocksBanner, END_AD_BLOCK_BANNER);
    // Without a remote value the text is "AND", so both intervals must pass. The last argument
    // asks for upper case: with it "and" gives true, without it only "AND" does.
    interstitialIntervalDependencyAND =
        Remote::GetParameter(RemoteKeys::IntervalDependency, "AND", END_AD_DEPENDENCY) == "AND";
    InterstitialIntervals::Current().Begin(*this);

    Shared& shared = TheShared();
    shared.areGameplayBannersEnabled =
        Remote::GetParameter(RemoteKeys::HasGameplayBanners, shared.areGameplayBannersEnabled);
    shared.areBannersEnabled = Remote::GetParameter(RemoteKeys::HasBanners, shared.areBannersEnabled);
}

// Rewarded videos.

Event<BonusType>& QuixPluginsBinding::OnVideoWatchedAction()
{
    return TheShared().videoWatched;
}

Event<BonusType>& QuixPluginsBinding::OnVideoFailedEvent()
{
    return TheShared().videoFailed;
}

bool QuixPluginsBinding::IsVideoAvailable(BonusType bonus) const
{
    if (bonus == BonusType::none || !isInitialized
        || Engine::Application::NetworkReachability() == Engine::Reachability::None)
        return false;
    auto* rewarded = hearsVideos ? Videos() : nullptr;
    return rewarded && rewarded->IsReady();
}

// True means that the request was taken, not that a video plays. A refused call drops the answer
// without calling it, so the caller must look at the result.
bool QuixPluginsBinding::ShowVideo(BonusType bonus, Answer answer, bool takesTicket)
{
    if (bonus == BonusType::none || bonusType != BonusType::none || !isInitialized || wasShowedInterstitial)
        return false;
    // Set before anything can end the request: an end that finds bonusType at none pays and
    // answers nothing.
    bonusType = bonus;
    answerVideo = std::move(answer);
    // A ticket replaces the video: the reward is paid and the answer called before this method
    // returns, and the game is not held.
    if (takesTicket && Wallet::TrySpendTickets(1)) {
        VideoWatchedWithSuccess();
    } else {
        HoldGame();
        waitingForVideo = StartRoutine(CacheVideoAdAndShow(bonus));
    }
    return true;
}

void QuixPluginsBinding::HoldGame()
{
    time.Take(Clock::Standstill());
    videoSilence.Take(Engine::Mixer::Current().Silence());
}

void QuixPluginsBinding::ReleaseGame()
{
    // Ends the polling too, or a video could still start for a request that is already closed.
    waitingForVideo.Stop();
    videoSilence.LetGo();
    if (!time.IsHolding())
        return;
    time.LetGo();
    EventSystemController::SetEventSystem(true);
}

Routine QuixPluginsBinding::CacheVideoAdAndShow(BonusType bonus)
{
    try {
        const int polls = DisplayAppPanel::CanShowAnyVideoReward() ? PollsBeforeOwnVideo : Polls;
        for (int poll = 0; poll < polls; ++poll) {
            if (auto* videos = IsVideoAvailable(bonus) ? Videos() : nullptr) {
                videos->Show(std::string(NameOf(bonus)));
                co_return;
            }
            // Only after a first miss, so a video that is ready starts without this window
            // flashing up.
            if (poll == 0)
                ShowWindow<WaitingWindow>();
            // Real time, because the game clock is held and a wait on it would not end.
            if (poll + 1 < polls)
                co_await RealSeconds(PollInterval);
        }
        if (!DisplayAppController::TryShowRewardVideo())
            VideoWatchingFailed();
    } catch (...) {
        VideoWatchingFailed(); // Or the game would stand still for good.
        throw;
    }
}

void QuixPluginsBinding::VideoFinished(const IRewardedAdResult& result)
{
    // Asked first, since a rewarded video may also count as a success. Success without a reward is
    // treated as one left early.
    if (result.WasRewarded())
        VideoWatchedWithSuccess();
    else if (result.WasSuccess())
        VideoWatchingCanceled();
    else
        VideoWatchingFailed();
}

void QuixPluginsBinding::VideoWatchedWithSuccess()
{
    GameplayInterstitials::ResetInterval();
    // Taking the bonus closes the request, so a second end pays nothing, and the answer below may
    // open a new request without being refused.
    const BonusType bonus = std::exchange(bonusType, BonusType::none);
    if (bonus == BonusType::none)
        return;
    if (RemoteValue::GetParameter(RemoteKeys::ResetsAfterVideo))
        ResetInterstitial();
    HideWindow<WaitingWindow>();
    // Released before the answer: if that opens another video, a later release would stop its
    // polling and let its hold go.
    ReleaseGame();
    // Emptied before the call, so an answer that asks for another video does not have its new
    // answer wiped.
    if (const Answer answer = std::exchange(answerVideo, {}))
        answer(true);
    OnVideoWatchedAction().Raise(bonus);
    PlaySound("take_money");
    EventManager::SendEventVideoAdCompleted(bonus);
}

// Shared by the cancelled and the failed video, which differ only in the message. The window comes
// last, when the game has been released and everybody told.
void QuixPluginsBinding::EndWithoutReward(const Utils::Localizations::KeyWithDefault& message)
{
    const BonusType bonus = std::exchange(bonusType, BonusType::none);
    if (bonus == BonusType::none)
        return;
    HideWindow<WaitingWindow>();
    ReleaseGame();
    if (const Answer answer = std::exchange(answerVideo, {}))
        answer(false);
    OnVideoFailedEvent().Raise(bonus);
    if (auto* window = FindWindow<QuestionWindow>())
        window->Show(GetLocalize(LocalizeKeys::Sorry), GetLocalize(message), GetLocalize(LocalizeKeys::Ok));
}

void QuixPluginsBinding::VideoWatchingCanceled()
{
    EndWithoutReward(LocalizeKeys::WatchWholeVideo);
}

void QuixPluginsBinding::VideoWatchingFailed()
{
    EndWithoutReward(LocalizeKeys::NoVideo);
}

// Interstitials.

bool QuixPluginsBinding::CanShowInterstitialAds() const
{
    // The interval is asked last because the question itself counts: switched-off ads and review
    // mode must not use up an occasion.
    return !disableAllAds && !IsInReviewMode() && InterstitialIntervals::Current().IsDue(*this);
}

bool QuixPluginsBinding::ShowInterstitialAd(bool showWaitingScreen)
{
    if (!isInitialized || IsInReviewMode())
        return false;
    auto* interstitial = IsInterstitialReady() ? Interstitials() : nullptr;
    if (!interstitial && !DisplayAppController::TryShowInterstitial())
        return false;
    // Before Show, since Showing and Finished change little or nothing while wasShowedInterstitial
    // is false.
    PrepareBeforeInterstitial(showWaitingScreen);
    if (interstitial)
        interstitial->Show(InterstitialPlacement);
    return true;
}

bool QuixPluginsBinding::IsInterstitialReady() const
{
    auto* interstitial = isInitialized ? Interstitials() : nullptr;
    if (!interstitial)
        return false;
    interstitial->Prepare(InterstitialPlacement);
    return interstitial->IsReady();
}

// The flags go to the intervals between missions; the interval during play starts anew whatever
// they say. Here time is the parameter and hides the hold of that name.
void QuixPluginsBinding::ResetInterstitial(bool counter, bool time) const
{
    GameplayInterstitials::ResetInterval();
    InterstitialIntervals::Current().Reset(*this, counter, time);
}

void QuixPluginsBinding::ForceInterstitialOnNextShow(bool resetAlsoTime) const
{
    InterstitialIntervals::Current().ForceOnNextShow(*this, resetAlsoTime);
}

void QuixPluginsBinding::PrepareBeforeInterstitial(bool showWaitingScreen)
{
    // A waiting screen left from an earlier start must go first, or its timer would run on without
    // a handle to stop it.
    HideInterstitialWaitingScreen();
    if (showWaitingScreen && Engine::Application::NetworkReachability() != Engine::Reachability::None
        && RemoteValue::GetParameter(RemoteKeys::HasWaitingScreen))
        waitingScreen = StartRoutine(InterstitialWaitingScreen());
    wasShowedInterstitial = true;
    // Counted from the start already, so one that fails has used up its turn too.
    ResetInterstitial();
    interstitialSilence.Take(Engine::Mixer::Current().Silence());
}

void QuixPluginsBinding::InterstitialShowSuccessful()
{
    if (!wasShowedInterstitial)
        return;
    isInterstitialOnScreen = true;
    interstitialSilence.Take(Engine::Mixer::Current().Silence());
    HideInterstitialWaitingScreen();
    ResetInterstitial();
}

void QuixPluginsBinding::InterstitialClick()
{
    if (!wasShowedInterstitial)
        return;
    HideInterstitialWaitingScreen();
    ResetInterstitial();
}

void QuixPluginsBinding::InterstitialFinished(bool wasShown)
{
    isInterstitialOnScreen = false;
    // Takes the flag back at the first end, so a repeated or late one neither resets the intervals
    // nor frees the banners.
    if (!std::exchange(wasShowedInterstitial, false))
        return;
    interstitialSilence.LetGo();
    HideInterstitialWaitingScreen();
    if (!wasShown)
        return;
    ResetInterstitial();
    TheShared().wasInterstitialShown = true;
}

// Who plays on sees none any more, even if its library never tells the end. One that is only coming silences him again.
void QuixPluginsBinding::EndForgottenInterstitial()
{
    if (Clock::Standstill().IsHeld()) // The window opens below it.
        return;
    interstitialSilence.LetGo();
    // One that was on screen is closed here, and its late end is then ignored. One still coming
    // stays under way, so that its Showing is heard.
    if (std::exchange(isInterstitialOnScreen, false))
        wasShowedInterstitial = false;
}

Routine QuixPluginsBinding::InterstitialWaitingScreen()
{
    ShowWindow<WaitingWindow>();
    co_await Seconds(LongestWaitingScreen);
    HideInterstitialWaitingScreen();
}

void QuixPluginsBinding::HideInterstitialWaitingScreen()
{
    // Rewarded videos use the same window, so it is hidden only while this routine is running.
    if (!waitingScreen.IsRunning())
        return;
    waitingScreen.Stop();
    HideWindow<WaitingWindow>();
}

void QuixPluginsBinding::TryShowInterstitialByAdBreak(float delay)
{
    if (IsInReviewMode())
        return;
    const bool offersVideo = IsVideoAvailable(BonusType::ad_breark_video_reward) && CanShowInterstitialAds();
    if (!Core::StagehandHost() || (!offersVideo && !CanShowInterstitialAds()))
        return;
    // Holds a Ref, since the scene may be gone when this runs. What to offer is settled beforehand
    // and not asked again, as asking counts.
    const auto begin = [binding = Ref(*this), offersVideo] {
        // By now another one may have come, or a video of the player's own choice.
        if (!binding || binding->wasShowedInterstitial || binding->bonusType != BonusType::none)
            return;
        if (!offersVideo)
            binding->ShowInterstitialAd(true);
        else if (auto* window = FindWindow<AdBrakeWindow>())
            window->TryShow();
    };
    // With the standard delay of 1 this makes 1.5 seconds.
    Core::StagehandHost()->InvokeAfterRealtime(begin, delay + 0.5f);
}

// Banners.

Event<>& QuixPluginsBinding::BannerDisplayEvent()
{
    return TheShared().bannerDisplay;
}

Event<>& QuixPluginsBinding::BannerHideEvent()
{
    return TheShared().bannerHide;
}

bool QuixPluginsBinding::AreBannersEnabled()
{
    return TheShared().areBannersEnabled;
}

bool QuixPluginsBinding::AreGameplayBannersEnabled()
{
    return TheShared().areGameplayBannersEnabled;
}

bool QuixPluginsBinding::ShowBanner() const
{
    // In review mode no interstitial comes by itself, so waiting for the first could hold banners
    // back for good.
    const bool isHeldBack = END_AD_BLOCK_BANNER && !TheShared().wasInterstitialShown && !IsInReviewMode();
    if (!AreBannersEnabled() || isHeldBack || disableAllAds || !isInitialized)
        return false;
    if (auto* banner = Banners(); banner && banner->IsReady())
        banner->Show();
    return true;
}

void QuixPluginsBinding::HideBanner() const
{
    if (!isInitialized)
        return;
    if (auto* banner = Banners())
        banner->Hide();
    // Raised even when there was no banner to hide, so listeners must bear it without a display
    // before.
    BannerHideEvent().Raise();
}

// Other services.

void QuixPluginsBinding::RegisterPush() const
{
    if (auto* messaging = Core::GetService<Halvern::Firebase::IFirebaseMessagingService>())
        messaging->ManualRegisterNotification();
}

void QuixPluginsBinding::ShowRODO()
{
    if (auto* consents = Core::GetService<Halvern::Privacy::IConsentService>())
        consents->OpenConsentManagementAsync();
}

bool QuixPluginsBinding::DisplayAppReviewPage() const
{
    const std::string& identifier = Engine::Application::Identifier();
    const std::string address =
        DisplayAppController::StorePage(RemoteValue::GetParameter(RemoteKeys::ReviewPage), identifier);
    if (!identifier.empty() && Engine::Application::OpenAddress(address))
        return true;
    Log::WarningFormat("The page for ratings, \"{0}\", cannot be opened.", address);
    return false;
}

// Members are known by these texts, so a renamed one must keep its string wherever authored data
// uses it. interstitialIntervalDependencyAND is not among them: ReadInterstitialValues sets it.
void DescribeQuixPluginsBinding(Engine::Types& types)
{
    types.Add<QuixPluginsBinding>("QuixPluginsBinding")
        .Base<Component>()
        .Field("END_AD_FREE_GAMES", &QuixPluginsBinding::END_AD_FREE_GAMES)
        .Field("END_AD_INTERVAL", &QuixPluginsBinding::END_AD_INTERVAL)
        .Field("END_AD_TIME_INTERVAL", &QuixPluginsBinding::END_AD_TIME_INTERVAL)
        .Field("END_AD_START_TIME_INTERVAL", &QuixPluginsBinding::END_AD_START_TIME_INTERVAL)
        .Field("END_AD_DEPENDENCY", &QuixPluginsBinding::END_AD_DEPENDENCY)
        .Field("END_AD_BLOCK_BANNER", &QuixPluginsBinding::END_AD_BLOCK_BANNER)
        .Field("disableAllAds", &QuixPluginsBinding::disableAllAds)
        .Operation("ShowRODO", &QuixPluginsBinding::ShowRODO);
}
