/*
 * Serves one window in two states: a briefing that the player closes, and a summary that offers a
 * plain and a multiplied reward. ShowCurrentMission and ShowMissionSummary both clear the window
 * before filling it, and paysForMission records which state it is in. A summary first tells the
 * outcome, then counts it and promises the plain reward. Both reward buttons end in Pay, which
 * leaves the window only once MissionOutcome has accepted the payment.
 */
#include "Game/Front/Screens/Missions/MissionWindow.h"

#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/GameplayInterstitials.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Screens/Missions/MissionSequences.h"
#include "Game/Front/Screens/Missions/PhoneHUD.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Effects/Window_Confetti.h"
#include "UI/Controls/Label.h"
#include "UI/Effects/Effect.h"

#include <utility>

using namespace MissionPages;

namespace {

// Reached through the current world and not through a window, so the static reward methods work
// without an instance.
struct Shared {
    float rewardMultiplier = 1;
};

template<class T>
void SetObjectActive(const Ref<T>& component, bool isActive)
{
    if (component)
        component->Object().SetActive(isActive);
}

} // namespace

float& MissionWindow::RewardMultiplier()
{
    // Returned by reference, so a caller changes the multiplier by assigning to it.
    return World::Current().Room<Shared>().rewardMultiplier;
}

void MissionWindow::ShowHideMission()
{
    if (MissionSequences::Ins)
        MissionSequences::Ins->ShowHideMission();
}

void MissionWindow::Initialize()
{
    FreeWindow::Initialize();
    // The phone may appear while this window is open, so the order is set again whenever the phone
    // is shown, besides in OnWillShow.
    if (auto* phone = FindWindow<PhoneHUD>())
        Listen(phone->Shown(), [this] { KeepAbove<PhoneHUD>(*this); });
}

void MissionWindow::OnWillShow()
{
    FreeWindow::OnWillShow();
    KeepAbove<GameplayWindow>(*this);
    KeepAbove<PhoneHUD>(*this);
}

void MissionWindow::OnShown()
{
    FreeWindow::OnShown();
    constexpr float confettiSeconds = 4;
    // The outcome alone is not enough here: a briefing uses the same window and must not celebrate
    // an earlier win.
    if (winConfetti && paysForMission && MissionOutcome::Current().IsWon())
        winConfetti->Show(confettiSeconds);
}

void MissionWindow::Clear()
{
    // Stopped first. A wait left from an earlier summary would otherwise bring the reward button
    // up in whatever is shown next.
    rewardButtonDelay.Stop();
    for (const Ref<Halvern::UI::Label>& label : {descriptionLabel, winTextLabel, failTextLabel}) {
        if (label)
            label->SetTextDirectly({});
    }
    SetAllActive({tutorialHand, okButton, getRewardButton, getRewardVideoMultiplierButton}, false);
    SetObjectActive(winConfetti, false);
    ShowDiamonds(normalDiamondLabel.Get(), videoDiamondLabel.Get(), 0);
}

void MissionWindow::ShowIcon(const MissionDetails* details) const
{
    // Without details or a sprite the former picture stays.
    if (missionIcon && details && details->iconSprite)
        missionIcon->texture = details->iconSprite;
}

void MissionWindow::ShowCurrentMission(const MissionDetails* details)
{
    // Set before Show, because OnShown and Pay read it.
    paysForMission = false;
    Clear();
    SetObjectActive(descriptionLabel, true);
    descriptionLabel->SetTextDirectly(details ? Description(*details) : "Try to complete the mission");
    SetActive(okButton, true);
    ShowIcon(details);
    Show();
}

void MissionWindow::ShowMissionSummary(bool won)
{
    // When the outcome refuses to be told, the window stays as it was, and nothing is counted or
    // promised.
    if (!MissionOutcome::Current().Tell(won))
        return;
    paysForMission = true;
    GameplayInterstitials::ResetInterval();
    Clear();
    SetObjectActive(winTextLabel, true);
    winTextLabel->SetTextDirectly(SummaryText(won));
    ShowIcon(CurrentDetails());

    // The first result gives the multiplied reward without a video. The hand then points the way,
    // the container that speaks of a video is hidden, and the plain button stays off as Clear left
    // it.
    video.isFree = IsFirstResult();
    SetActive(tutorialHand, video.isFree);
    SetActive(videoFreeContainer, !video.isFree);
    if (!video.isFree)
        OfferRewardButton();
    SetActive(getRewardVideoMultiplierButton, true);
    ShowAmount(normalRewardLabel, GetMissionReward(1));
    ShowAmount(videoMultiplierRewardLabel, GetMissionReward(missionRewardVideoMultiplier));

    CountOutcome();
    // The plain reward is put down before any button is pressed. ResultsWindow pays what is
    // promised when the game quits, or when it is next initialized.
    MissionOutcome::Promise(Amounts::Whole(GetMissionReward(1)), GetDiamondReward());
    SetObjectActive(winConfetti, won);
    ShowDiamonds(normalDiamondLabel.Get(), videoDiamondLabel.Get(), GetDiamondReward());
    Show();
}

void MissionWindow::OfferRewardButton()
{
    const bool isInReview = QuixPluginsBinding::IsInReviewMode();
    getRewardButton->GetComponent<Picture>()->color = isInReview ? Color(1, 1, 1, 1) : Color(0, 0, 0, 0.3f);
    // The callback holds the button and its effect, not the window. The handle is kept so that
    // Clear can call the wait off.
    rewardButtonDelay = Core::StagehandHost()->InvokeAfter(
        [button = getRewardButton, effect = getRewardButtonAnim] {
            SetActive(button, true);
            if (effect)
                effect->Play();
        },
        CollectButtonDelay());
}

bool MissionWindow::Pay(float multiplier, int diamondFactor)
{
    // The money multiplier goes into GetMissionReward, while diamonds are multiplied here: Pay(1,
    // 1) gives both plain amounts. A briefing fails at the first test and so does not touch the
    // outcome.
    if (!paysForMission
        || !MissionOutcome::Current().Pay(
            Amounts::Whole(GetMissionReward(multiplier)), diamondFactor * GetDiamondReward()))
        return false;
    Leave(*this);
    return true;
}

void MissionWindow::ButtonNormal()
{
    // While a video is asked for, the plain reward cannot be taken. A second press fails in Pay,
    // and brings neither a click nor an advertisement.
    if (video.IsAsked() || !Pay(1, 1))
        return;
    PlayButtonClick();
    QuixPluginsBinding* binding = QuixPluginsBinding::Instance();
    // After a win that allows the rating window, no advertisement is tried.
    if (binding && !(MissionOutcome::Current().IsWon() && CanShowRateMeWindow()))
        binding->TryShowInterstitialByAdBreak(1);
    GameplayInterstitials::ResetInterval();
}

void MissionWindow::ButtonVideoAd()
{
    if (!paysForMission || !MissionOutcome::Current().IsTold() || video.IsAsked())
        return;
    PlayButtonClick();
    // The exchange uses up the free reward, so that it is taken once and any later press has to
    // ask for a video.
    if (std::exchange(video.isFree, false)) {
        Pay(missionRewardVideoMultiplier, VideoDiamondFactor);
        return;
    }
    video.AskFor(*this);
}

void MissionWindow::AddVideoReward()
{
    if (!Pay(missionRewardVideoMultiplier, VideoDiamondFactor))
        return;
    // Counts paid videos only. The free reward calls Pay directly from ButtonVideoAd and does not
    // pass here.
    Achievements::IncreaseAchievement("ad-dict", 1);
    GameplayInterstitials::ResetInterval();
}

void MissionWindow::ProcessBackRequest()
{
    // Back closes a briefing, and on a summary acts as the plain button. Until that button has
    // appeared, and throughout a free offer, back does nothing.
    if (okButton->IsActiveInTree())
        Hide();
    else if (getRewardButton->IsActiveInTree())
        ButtonNormal();
}

// The registered names are strings apart from the members, so renaming a member does not rename
// its entry here.
void DescribeMissionWindow(Engine::Types& types)
{
    types.Add<MissionWindow>("MissionWindow")
        .Base<Halvern::UI::FreeWindow>()
        .Field("missionIcon", &MissionWindow::missionIcon)
        .Field("descriptionLabel", &MissionWindow::descriptionLabel)
        .Field("winTextLabel", &MissionWindow::winTextLabel)
        .Field("failTextLabel", &MissionWindow::failTextLabel)
        .Field("missionRewardVideoMultiplier", &MissionWindow::missionRewardVideoMultiplier)
        .Field("okButton", &MissionWindow::okButton)
        .Field("getRewardButton", &MissionWindow::getRewardButton)
        .Field("getRewardVideoMultiplierButton", &MissionWindow::getRewardVideoMultiplierButton)
        .Field("getRewardButtonAnim", &MissionWindow::getRewardButtonAnim)
        .Field("normalRewardLabel", &MissionWindow::normalRewardLabel)
        .Field("videoMultiplierRewardLabel", &MissionWindow::videoMultiplierRewardLabel)
        .Field("normalDiamondLabel", &MissionWindow::normalDiamondLabel)
        .Field("videoDiamondLabel", &MissionWindow::videoDiamondLabel)
        .Field("winConfetti", &MissionWindow::winConfetti)
        .Field("tutorialHand", &MissionWindow::tutorialHand)
        .Field("videoFreeContainer", &MissionWindow::videoFreeContainer)
        .Operation("ShowHideMission", &MissionWindow::ShowHideMission)
        .Operation("ShowMissionSummary", &MissionWindow::ShowMissionSummary)
        .Operation("ButtonNormal", &MissionWindow::ButtonNormal)
        .Operation("ButtonVideoAd", &MissionWindow::ButtonVideoAd);
}
