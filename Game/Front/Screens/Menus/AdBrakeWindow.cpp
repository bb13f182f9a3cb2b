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

constexpr BonusType Purpose = BonusType::ad_breark_video_reward;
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

void AdBrakeWindow::Initialize()
{
    Listen(QuixPluginsBinding::OnVideoWatchedAction(), [this](BonusType bonus) { OnVideoWatched(bonus); });
    Listen(QuixPluginsBinding::OnVideoFailedEvent(), [this](BonusType bonus) { OnVideoFailed(bonus); });
    HudWindow::Initialize();
}

void AdBrakeWindow::TryShow()
{
    if (!IsHidden())
        return;
    isOver = false;
    timer = FullTimer;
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
    // Before a video can be asked for, which stops the time as well.
    if (changeTimeScale) {
        timeScaleBeforePause = Clock::TimeScale();
        Clock::SetTimeScale(0);
    }
    HudWindow::OnWillShow();
}

void AdBrakeWindow::OnWillHide()
{
    if (timeScaleBeforePause && Clock::TimeScale() == 0)
        Clock::SetTimeScale(*timeScaleBeforePause);
    timeScaleBeforePause.reset();
    HudWindow::OnWillHide();
}

void AdBrakeWindow::OnUpdate()
{
    if (isOver || isVideoAsked)
        return;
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
    if (!isOver)
        QuixPluginsBinding::AskForVideo(Purpose, isVideoAsked);
}

void AdBrakeWindow::OnVideoWatched(BonusType bonusType)
{
    if (bonusType != Purpose)
        return;
    isVideoAsked = false;
    GrantingsReward();
}

void AdBrakeWindow::OnVideoFailed(BonusType bonusType)
{
    if (bonusType == Purpose)
        isVideoAsked = false;
}

void AdBrakeWindow::GrantingsReward()
{
    Wallet::SetMoneyAmount(Amounts::Sum(Wallet::MoneyAmount(), Amounts::Whole(Offer())));
    EndBreak();
}

void AdBrakeWindow::EndBreak()
{
    isOver = true;
    Hide();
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
