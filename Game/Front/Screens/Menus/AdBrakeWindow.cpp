/*
 * Runs a countdown that ends in an interstitial advertisement unless the player watches a video
 * for money first. TryShow starts it, OnUpdate counts, and EarningsButton pauses the count until
 * HearOfVideo reports. Both ways out go through EndBreak, which hides the window, raises the
 * stored bonus and clears the shared flag.
 */
#include "Game/Front/Screens/Menus/AdBrakeWindow.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "UI/Controls/Label.h"

#include <algorithm>

namespace {

constexpr float CutOff = 1; // What the timer reads when the offer ends.
constexpr float RewardsInOffer = 3;

struct Statics {
    bool isAdShowing = false;
};

StoredValue<int> Bonus()
{
    return {"AdBreakRewardBonus", 100};
}

float Offer()
{
    // With a default reward of 50 and the initial bonus of 100, the offer is 50 * 3 + 100 = 250.
    return UpgradeController::DefaultReward() * RewardsInOffer + static_cast<float>(Bonus().Get());
}

} // namespace

bool& AdBrakeWindow::IsAdShowing()
{
    return World::Current().Room<Statics>().isAdShowing;
}

int AdBrakeWindow::AdBreakRewardBonus()
{
    return Bonus().Get();
}

void AdBrakeWindow::SetAdBreakRewardBonus(int value)
{
    Bonus().Set(value);
}

void AdBrakeWindow::TryShow()
{
    timer = FullTimer;
    if (!IsHidden())
        return;
    isOver = false;
    ShowOffer();
    IsAdShowing() = true;
    Show();
}

void AdBrakeWindow::ShowOffer()
{
    earningsLabel->SetParameter(0, Format("{0}", Offer()));
}

void AdBrakeWindow::OnWillShow()
{
    ShowOffer();
    // Held until OnWillHide lets go of it.
    if (changeTimeScale)
        time.Take(Clock::Standstill());
    HudWindow::OnWillShow();
}

void AdBrakeWindow::OnWillHide()
{
    time.LetGo();
    HudWindow::OnWillHide();
}

void AdBrakeWindow::OnUpdate()
{
    // Once the break is over, further updates must not ask for the advertisement again.
    if (isOver || isVideoAsked)
        return;
    // Unscaled, because the window itself may have stopped the game's clock. From 6 down to the
    // cut-off of 1 takes five seconds.
    timer -= Clock::UnscaledFrameTime();
    timerLabel->SetContent(Amounts::Whole(std::max(timer, CutOff)));
    if (timer > CutOff)
        return;
    if (auto* binding = QuixPluginsBinding::Instance())
        binding->ShowInterstitialAd(true);
    EndBreak();
}

void AdBrakeWindow::EarningsButton()
{
    // The exchange also turns away a second press while a video is pending.
    if (isOver || std::exchange(isVideoAsked, true))
        return;
    // If no video can be asked for, the countdown goes on.
    if (!AskForVideo(BonusType::ad_breark_video_reward, *this, &AdBrakeWindow::HearOfVideo))
        isVideoAsked = false;
}

void AdBrakeWindow::HearOfVideo(bool wasWatched)
{
    isVideoAsked = false;
    if (wasWatched)
        GrantingsReward();
}

void AdBrakeWindow::GrantingsReward()
{
    // Paid before EndBreak raises the bonus, so the player gets the amount that was offered.
    Wallet::AddMoney(Amounts::Whole(Offer()));
    EndBreak();
}

void AdBrakeWindow::EndBreak()
{
    isOver = true;
    Hide();
    // Adds half the default reward: at 50, a bonus of 100 becomes 125 and the next offer 275.
    SetAdBreakRewardBonus(Amounts::Sum(AdBreakRewardBonus(), Amounts::Whole(UpgradeController::DefaultReward()) / 2));
    IsAdShowing() = false;
}

void DescribeAdBrakeWindow(Engine::Types& types)
{
    types.Add<AdBrakeWindow>("AdBrakeWindow")
        .Base<Halvern::UI::HudWindow>()
        .Field("timerLabel", &AdBrakeWindow::timerLabel)
        .Field("earningsLabel", &AdBrakeWindow::earningsLabel)
        .Field("changeTimeScale", &AdBrakeWindow::changeTimeScale)
        .Operation("TryShow", &AdBrakeWindow::TryShow)
        .Operation("EarningsButton", &AdBrakeWindow::EarningsButton);
}
