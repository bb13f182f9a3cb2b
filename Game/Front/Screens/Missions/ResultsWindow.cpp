/*
 * Shows how a mission ended, offers a plain or a video reward and pays the one that is chosen. The
 * outcome's Due event opens the page through ShowResultPage, which tells and counts the outcome,
 * promises the plain reward and pauses the game. A button leads to Pay, which replaces the offer
 * with the sum, and LeaveAfter closes the page a second later. Hiding the page settles the promise
 * and then lets go of the pause.
 */
#include "Game/Front/Screens/Missions/ResultsWindow.h"

#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/UtcTime.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/GameplayInterstitials.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Front/Screens/Kit/EmptyWindow.h"
#include "Game/Front/Screens/Missions/MissionWindow.h"
#include "Game/Front/Screens/Missions/VideoMultiplierAnimationBase.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Effects/Window_Confetti.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "UI/Controls/Label.h"

#include <fmt/format.h>

#include <cmath>
#include <utility>

using namespace MissionPages;

namespace {

// The video of a bonus mission pays for this many turbo levels, where the plain reward pays for
// one.
constexpr int VideoTurboLevels = 6;
constexpr float CountingTime = 1; // Seconds.

void OfferInterstitial(float delay)
{
    QuixPluginsBinding* binding = QuixPluginsBinding::Instance();
    if (!binding)
        return;
    // Only mission 2 of the Farrowind type takes the direct way below, where the delay has no
    // effect. All other cases go through the ad break.
    if (!MultiProjectTypeConfig::ItsProjectType({MultiProjectTypeEnum::Farrowind}) || CurrentMission() != 2)
        binding->TryShowInterstitialByAdBreak(delay);
    else if (binding->CanShowInterstitialAds())
        binding->ShowInterstitialAd(true);
}

// Vehicle titles get their diamonds from PayTitleBonus instead. Labels, promise and payment all
// ask here, so they agree.
int MissionDiamonds()
{
    return MultiProjectTypeConfig::ItsVehicleTitle() ? 0 : DiamondReward();
}

} // namespace

bool ResultsWindow::IsShown()
{
    const auto* window = FindWindow<ResultsWindow>();
    return window && window->IsVisible();
}

// The price of the next lvl turbo levels, counted from the average upgrade level and cut down to a
// multiple of ten. At level 4 a video covers the levels from 4 to 10. A cost of 1237 gives 1230,
// and a cost below 10 gives 0. The UpgradeController must exist.
float ResultsWindow::GetBonusMissionReward(int lvl)
{
    UpgradeController& upgrades = *UpgradeController::Instance;
    const int level = Amounts::Whole(upgrades.GetAvgUpgradeLevel(true));
    const int cost = Amounts::Whole(upgrades.GetCost("turbo", level, level + lvl));
    return static_cast<float>(cost - cost % 10);
}

float ResultsWindow::NormalReward() const
{
    return isBonusMission ? GetBonusMissionReward(1) : GetMissionReward(1);
}

float ResultsWindow::VideoReward() const
{
    // A bonus mission ignores the multiplier, wherever the animation stands.
    return isBonusMission ? GetBonusMissionReward(VideoTurboLevels) : GetMissionReward(missionRewardVideoMultiplier);
}

void ResultsWindow::Initialize()
{
    HudWindow::Initialize();
    MissionOutcome& outcome = MissionOutcome::Current();
    Listen(outcome.Due, [this](bool won) { ShowResultPage(won); });
    // A mission that is counted has no second page: what the last one promised before the game was killed is paid now.
    const auto pay = [&outcome] { outcome.PayPromised(); };
    pay();
    // Both signals may come in one shutdown, so PayPromised has to bear being called again.
    Listen(World::Current().Quitting, pay);
    Listen(Core::WillDeinitialize(), pay);
}

void ResultsWindow::ShowResultPage(bool won)
{
    MissionOutcome& outcome = MissionOutcome::Current();
    // Everything below happens once for each outcome that is told. The title bonus above all
    // depends on this, as it goes straight into the wallet.
    if (!outcome.Tell(won))
        return;
    HideWindow<MissionWindow>(); // He may be reading what he had to do.
    PayTitleBonus();
    GameplayInterstitials::ResetInterval();
    if (const MissionDetails* details = CurrentDetails()) {
        // Needed before the buttons and amounts are set up, because they choose between race and
        // ordinary rewards by it.
        isBonusMission = details->isBonusMission;
        if (missionIcon && details->iconResultWindowSprite)
            missionIcon->texture = details->iconResultWindowSprite;
    }
    ShowOutcome();
    OfferButtons();
    ShowAmount(normalRewardLabels, NormalReward());
    ShowAmount(videoMultiplierRewardLabels, VideoReward());
    ShowMissionTime();

    CountOutcome();
    outcome.Promise(Amounts::Whole(NormalReward()), MissionDiamonds());
    ShowDiamonds(normalDiamondLabel.Get(), videoDiamondLabel.Get(), MissionDiamonds());

    ShowWindow<EmptyWindow>();
    Show();
    outcome.OnShowResultsWindowEvent.Raise();
    if (videoMultiplierAnimation)
        videoMultiplierAnimation->PlayAnimation();
    // Held until OnHidden. Whatever has to run while the page is open must not wait for game time.
    pause.Take(GameManager::Pause());
}

void ResultsWindow::PayTitleBonus() const
{
    if (!MultiProjectTypeConfig::ItsVehicleTitle())
        return;
    // Mission 3 gives 5. Otherwise the number grows from 0.6 to 4 over the first twenty missions
    // and is rounded: mission 1 gives 0.77, so 1; mission 10 gives 2.3, so 2; from mission 20 on
    // it stays at 4.
    const int mission = CurrentMission();
    const int diamonds =
        mission == 3 ? 5 : Amounts::Whole(std::nearbyint(0.6 + 3.4 * std::clamp(mission / 20.0, 0.0, 1.0)));
    ShowDiamonds(bonusRewardLabel.Get(), nullptr, diamonds);
    Wallet::AddRedDiamonds(diamonds);
}

void ResultsWindow::ShowOutcome() const
{
    // The page is used again for later missions, so each part is set both ways, and nothing of an
    // earlier outcome stays visible.
    const bool isWin = MissionOutcome::Current().IsWon();
    if (summaryTextLabel)
        summaryTextLabel->SetTextDirectly(GetSummaryText(isWin));
    if (failTextLabel)
        failTextLabel->Object().SetActive(!isWin);
    if (winParticles)
        winParticles->Object().SetActive(isWin);
    SetActive(winContainer, isWin);
    SetActive(failContainer, !isWin);
    SetAllActive(winElements, isWin);
    SetAllActive(failElements, !isWin);
}

void ResultsWindow::OfferButtons()
{
    // Free only for a first result, and only while the remote parameter allows it.
    video.isFree = IsFirstResult() && RemoteValue::GetParameter(RemoteKeys::FirstRewardIsFree);
    SetAllActive(offer, true);
    // The video of a race pays for turbo, wherever a needle would stop.
    if (videoMultiplierAnimation)
        videoMultiplierAnimation->Object().SetActive(!isBonusMission);
    SetActive(racePicture, isBonusMission);
    SetActive(payment, false);
    SetActive(tutorialHand, video.isFree);
    SetActive(freeRewardKey, video.isFree);
    SetActive(videoIcon, !video.isFree);
    SetActive(getVideoRewardButton, true);
    SetActive(getRewardButton, false);
    // Stopped before the return below: a wait from an earlier page would otherwise bring the plain
    // button into a free offer.
    collectButtonDelay.Stop();
    if (video.isFree || !getRewardButton)
        return;
    const bool isInReview = QuixPluginsBinding::IsInReviewMode();
    getRewardButton->GetComponent<Picture>()->color = isInReview ? Color(1, 1, 1, 1) : Color(0, 0, 0, 0);
    collectButtonDelay = Core::StagehandHost()->InvokeAfter(
        [button = getRewardButton] { SetActive(button, true); }, CollectButtonDelay());
}

void ResultsWindow::ShowMissionTime() const
{
    const auto start = UtcTime::Read(MissionController::Ins->MissionStartTime());
    if (!missionTimeLabel || !start)
        return;
    // A start that lies after the end, as when the clock was set back, counts as no time at all.
    const auto passed = std::max(MissionOutcome::End() - *start, UtcTime::Moment::duration());
    const auto seconds = std::chrono::floor<std::chrono::seconds>(passed).count();
    // 3725 seconds read 01:02:05. Hours start again after a day, so 25 hours read 01:00:00.
    missionTimeLabel->SetTextDirectly(
        fmt::format("{:02}:{:02}:{:02}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60));
}

void ResultsWindow::OnUpdate()
{
    if (!videoMultiplierAnimation || !MissionOutcome::Current().IsTold())
        return;
    // The multiplier follows the animation, and the label with it. Pay uses the value that was
    // stored last.
    missionRewardVideoMultiplier = videoMultiplierAnimation->GetMultiplierValue();
    ShowAmount(videoMultiplierRewardLabels, VideoReward());
}

void ResultsWindow::OnShown()
{
    HudWindow::OnShown();
    // ShowResultPage has raised this already, so listeners must bear hearing it twice for one
    // page.
    MissionOutcome::Current().OnShowResultsWindowEvent.Raise();
    constexpr float confettiSeconds = 4;
    if (MissionOutcome::Current().IsWon() && winParticles)
        winParticles->Show(confettiSeconds);
}

void ResultsWindow::OnWillHide()
{
    // A page that is closed without either button still pays the plain reward.
    MissionOutcome::Current().PayPromised();
    HudWindow::OnWillHide();
}

void ResultsWindow::OnHidden()
{
    pause.LetGo();
    GameManager::IsGameEnded() = false;
    HudWindow::OnHidden();
}

bool ResultsWindow::Pay(Reward reward)
{
    const bool isPlain = reward == Reward::Plain;
    // Worked out once, so that the label counts up to the very sum that was paid.
    const int money = Amounts::Whole(isPlain ? NormalReward() : VideoReward());
    if (!MissionOutcome::Current().Pay(money, (isPlain ? 1 : VideoDiamondFactor) * MissionDiamonds()))
        return false;
    SetAllActive(offer, false);
    SetActive(payment, true);
    if (paymentLabel)
        paymentLabel->SetContent(money);
    // Real time, because the page itself keeps the game paused. The page may be destroyed within
    // that second, so the reference is tested before use.
    Core::StagehandHost()->InvokeAfterRealtime(
        [page = Ref(this), reward] {
            if (page)
                page->LeaveAfter(reward);
        },
        CountingTime);
    return true;
}

void ResultsWindow::LeaveAfter(Reward reward)
{
    // Read before leaving, so the steps below do not depend on what becomes of the outcome once
    // the page closes.
    const bool isWin = MissionOutcome::Current().IsWon();
    Leave(*this);
    if (isWin)
        GameManager::ShowHub();
    // Whoever took the video reward gets no further advertisement, nor does a winner who may be
    // asked for a rating. The delay is 1 after a win and 2 after a loss.
    if (reward == Reward::Plain && !(isWin && CanShowRateMeWindow()))
        OfferInterstitial(isWin ? 1 : 2);
    GameplayInterstitials::ResetInterval();
}

void ResultsWindow::ButtonNormal()
{
    // The click sounds only if the payment went through, so a second press stays silent.
    if (!video.IsAsked() && Pay(Reward::Plain))
        PlayButtonClick();
}

void ResultsWindow::ButtonVideoAd()
{
    if (!MissionOutcome::Current().IsTold() || video.IsAsked())
        return;
    // Stopped before the video is asked for, so that the multiplier the player chose is the one he
    // is paid by.
    if (videoMultiplierAnimation)
        videoMultiplierAnimation->StopAnimation();
    PlayButtonClick();
    // Clears the free offer as it is used. This path pays at once and does not count towards the
    // achievement.
    if (std::exchange(video.isFree, false)) {
        Pay(Reward::Video);
        return;
    }
    video.AskFor(*this);
}

void ResultsWindow::AddVideoReward()
{
    if (Pay(Reward::Video))
        Achievements::IncreaseAchievement("ad-dict", 1);
}

// The registered multiplier is a starting value where there is an animation, since OnUpdate
// overwrites it.
void DescribeResultsWindow(Engine::Types& types)
{
    types.Add<ResultsWindow>("ResultsWindow")
        .Base<Halvern::UI::HudWindow>()
        .Field("winParticles", &ResultsWindow::winParticles)
        .Field("winContainer", &ResultsWindow::winContainer)
        .Field("failContainer", &ResultsWindow::failContainer)
        .Field("winElements", &ResultsWindow::winElements)
        .Field("failElements", &ResultsWindow::failElements)
        .Field("summaryTextLabel", &ResultsWindow::summaryTextLabel)
        .Field("failTextLabel", &ResultsWindow::failTextLabel)
        .Field("missionTimeLabel", &ResultsWindow::missionTimeLabel)
        .Field("bonusRewardLabel", &ResultsWindow::bonusRewardLabel)
        .Field("normalDiamondLabel", &ResultsWindow::normalDiamondLabel)
        .Field("videoDiamondLabel", &ResultsWindow::videoDiamondLabel)
        .Field("normalRewardLabels", &ResultsWindow::normalRewardLabels)
        .Field("videoMultiplierRewardLabels", &ResultsWindow::videoMultiplierRewardLabels)
        .Field("getVideoRewardButton", &ResultsWindow::getVideoRewardButton)
        .Field("getRewardButton", &ResultsWindow::getRewardButton)
        .Field("offer", &ResultsWindow::offer)
        .Field("payment", &ResultsWindow::payment)
        .Field("paymentLabel", &ResultsWindow::paymentLabel)
        .Field("tutorialHand", &ResultsWindow::tutorialHand)
        .Field("videoIcon", &ResultsWindow::videoIcon)
        .Field("freeRewardKey", &ResultsWindow::freeRewardKey)
        .Field("videoMultiplierAnimation", &ResultsWindow::videoMultiplierAnimation)
        .Field("racePicture", &ResultsWindow::racePicture)
        .Field("missionIcon", &ResultsWindow::missionIcon)
        .Field("missionRewardVideoMultiplier", &ResultsWindow::missionRewardVideoMultiplier)
        .Operation("ShowResultPage", &ResultsWindow::ShowResultPage)
        .Operation("ButtonNormal", &ResultsWindow::ButtonNormal)
        .Operation("ButtonVideoAd", &ResultsWindow::ButtonVideoAd);
}
