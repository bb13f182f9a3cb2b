/*
 * Offers a video for money, red diamonds and tickets, where money and diamonds can rise with a
 * stored count of videos watched. UpdateView computes the offer and fills the labels that exist; a
 * click asks for the video, and AddReward pays and raises the count if it was watched. The money
 * is kept as it was shown, while the diamonds are derived from the count at the moment of payment.
 */
#include "Game/Front/Screens/Widgets/UIVideoRewardButton.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Achievements/Achievements.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/IVideos.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "UI/Controls/Label.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float UpgradesPerVideo = 2;
constexpr float MoneyStep = 50;

int Product(int a, int b)
{
    // Multiplied as double, since the product of two ints could overflow.
    return Amounts::Whole(static_cast<double>(a) * b);
}

} // namespace

void UIVideoRewardButton::OnEnabled()
{
    UpdateView();
    // The indicator returns whenever the button is enabled and goes with a click, whether or not
    // the video is watched.
    SetActive(attentionIndicator, true);
}

StoredValue<int> UIVideoRewardButton::VideoWatched() const
{
    return {"VideoWatched" + Object().Name()};
}

int UIVideoRewardButton::MoneyForNextVideo() const
{
    const int rise = Product(VideoWatched().Get(), moreMoneyPerVideo);
    // Without upgrade prices or a money label the money is the fixed amount plus the rise, with no
    // rounding.
    if (!UpgradeController::Instance || !moneyAmountLabel)
        return Amounts::Sum(moneyVideoRewardAmount, rise);
    // Two average upgrades, but at least the minimum. With an average cost of 130, a minimum of
    // 200 and a rise of 3 * 100, it is 260 + 300 = 560 before rounding to a step of 50.
    const float base = std::max(
        UpgradesPerVideo * UpgradeController::Instance->GetAvgCost(), static_cast<float>(minMoneyVideoRewardAmount));
    return Amounts::Whole(Amounts::RoundedTo(MoneyStep, base + static_cast<float>(rise)));
}

int UIVideoRewardButton::DiamondsForNextVideo() const
{
    return Amounts::Sum(redDiamondsVideoRewardAmount, Product(VideoWatched().Get(), moreDiamondsPerVideo));
}

void UIVideoRewardButton::UpdateView()
{
    // Remembered for AddReward, so a change in upgrade prices during the video does not alter what
    // was promised.
    moneyReward = MoneyForNextVideo();
    if (moneyAmountLabel)
        moneyAmountLabel->SetContent(moneyReward);
    if (redDiamondsAmountLabel)
        redDiamondsAmountLabel->SetContent(DiamondsForNextVideo());
    if (ticketsAmountLabel)
        ticketsAmountLabel->SetContent(ticketsVideoRewardAmount);
}

void UIVideoRewardButton::TryWatchVideoButton()
{
    PlaySound("buy_inapp");
    // A ticket for a ticket would be no reward.
    AskForVideo(BonusType::video_button_reward, *this, &UIVideoRewardButton::AddReward, ticketsVideoRewardAmount == 0);
    UpdateView();
    SetActive(attentionIndicator, false);
}

void UIVideoRewardButton::AddReward(bool wasWatched)
{
    if (!wasWatched)
        return;
    Achievements::IncreaseAchievement("ad-dict", 1);
    Wallet::AddMoney(moneyReward);
    Wallet::AddRedDiamonds(DiamondsForNextVideo());
    Wallet::AddTickets(ticketsVideoRewardAmount);
    // Raised after the payment, because DiamondsForNextVideo reads the count. With 2 diamonds and
    // 1 more per video, the first video pays 2; counted earlier it would pay 3.
    VideoWatched().Set(Amounts::Sum(VideoWatched().Get(), 1));
    UpdateView();
}

void DescribeUIVideoRewardButton(Engine::Types& types)
{
    types.Add<UIVideoRewardButton>("UIVideoRewardButton")
        .Base<Component>()
        .Field("moneyVideoRewardAmount", &UIVideoRewardButton::moneyVideoRewardAmount)
        .Field("minMoneyVideoRewardAmount", &UIVideoRewardButton::minMoneyVideoRewardAmount)
        .Field("redDiamondsVideoRewardAmount", &UIVideoRewardButton::redDiamondsVideoRewardAmount)
        .Field("ticketsVideoRewardAmount", &UIVideoRewardButton::ticketsVideoRewardAmount)
        .Field("moreMoneyPerVideo", &UIVideoRewardButton::moreMoneyPerVideo)
        .Field("moreDiamondsPerVideo", &UIVideoRewardButton::moreDiamondsPerVideo)
        .Field("moneyAmountLabel", &UIVideoRewardButton::moneyAmountLabel)
        .Field("redDiamondsAmountLabel", &UIVideoRewardButton::redDiamondsAmountLabel)
        .Field("ticketsAmountLabel", &UIVideoRewardButton::ticketsAmountLabel)
        .Field("attentionIndicator", &UIVideoRewardButton::attentionIndicator)
        .Operation("TryWatchVideoButton", &UIVideoRewardButton::TryWatchVideoButton);
}
