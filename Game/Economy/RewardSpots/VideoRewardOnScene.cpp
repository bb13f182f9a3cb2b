/*
 * Keeps an amount of money in the preferences and pays it into the wallet, as it stands or tripled
 * after a video. AddReward fills it, a repeating Refresh copies it to labels and panels, and both
 * ways of taking it end in Collect, which pays and empties it. While a video is pending,
 * isVideoButtonPressed blocks both buttons and marks the answer as meant for this object.
 */
#include "Game/Economy/RewardSpots/VideoRewardOnScene.h"

#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Economy/Amounts.h"
#include "Game/Economy/KiloFormat.h"
#include "Game/Economy/UpgradeController.h"
#include "Game/Economy/Wallet.h"
#include "Game/Monetisation/QuixPluginsBinding.h"
#include "Game/Shell/Props/Switching.h"
#include "Game/Shell/Sounds.h"
#include "Game/Vehicles/Pads/HoldProgress.h"

namespace {

constexpr const char* AmountKey = "_AmountRewardGranted";
constexpr BonusType Purpose = BonusType::video_multiplier_reward;
constexpr double VideoMultiplier = 3;
constexpr double RewardsInFullPile = 10;
constexpr float RefreshInterval = 0.3f;

} // namespace

int VideoRewardOnScene::AmountRewardGranted() const
{
    // The id is part of the key, so two piles with the same id would share one amount.
    return Preferences::GetInt(uniqueId + AmountKey);
}

void VideoRewardOnScene::SetAmountRewardGranted(int value)
{
    Preferences::SetInt(uniqueId + AmountKey, value);
}

int VideoRewardOnScene::Capacity()
{
    const auto& upgrades = UpgradeController::Instance;
    return upgrades ? Amounts::Whole(RewardsInFullPile * upgrades->GetDefaultReward()) : 0;
}

int VideoRewardOnScene::VideoReward() const
{
    return Amounts::Whole(VideoMultiplier * AmountRewardGranted());
}

void VideoRewardOnScene::AddReward(float reward)
{
    // With 495 stored and a capacity of 500, a reward of 12.9 counts as 12; the sum is 507, and
    // 500 is stored.
    const int sum = Amounts::Sum(AmountRewardGranted(), Amounts::Whole(reward));
    SetAmountRewardGranted(std::max(0, std::min(sum, Capacity())));
}

void VideoRewardOnScene::OnStart()
{
    // These events are not tied to one pile, so each pile hears them and TakeAnswer sorts out
    // whose they are.
    Listen(QuixPluginsBinding::OnVideoWatchedAction(), [this](BonusType bonus) { HandleOnVideoWatchedAction(bonus); });
    Listen(QuixPluginsBinding::OnVideoFailedEvent(), [this](BonusType bonus) { HandleOnVideoFailedEvent(bonus); });
    ShowPanels(false);
    CallLater(&VideoRewardOnScene::Refresh, RefreshInterval, RefreshInterval);
}

void VideoRewardOnScene::Refresh()
{
    if (rewardText)
        rewardText->text = WithSeparators(AmountRewardGranted());
    if (videoRewardText)
        videoRewardText->text = WithSeparators(VideoReward());
    ShowPanels(AmountRewardGranted() > 0);
}

void VideoRewardOnScene::ShowPanels(bool areShown) const
{
    SetAllActive({rewardPanel, videoRewardPanel}, areShown);
}

void VideoRewardOnScene::ButtonCollectReward()
{
    if (!isVideoButtonPressed)
        Collect(AmountRewardGranted());
}

void VideoRewardOnScene::ButtonVideoCollectReward()
{
    auto* binding = QuixPluginsBinding::Instance();
    if (isVideoButtonPressed || !binding || !binding->IsVideoAvailable(Purpose))
        return;
    // First, since a ticket is answered inside the call.
    isVideoButtonPressed = true;
    // A refused video brings no answer, so the flag must come down here or both buttons would stay
    // dead.
    if (!binding->ShowVideo(Purpose))
        isVideoButtonPressed = false;
}

// False for an answer that somebody else waits for.
bool VideoRewardOnScene::TakeAnswer(BonusType bonus)
{
    // The purpose is tested first, so an answer for another bonus leaves the flag up. The exchange
    // lowers it at once, so a second answer pays nothing.
    return bonus == Purpose && std::exchange(isVideoButtonPressed, false);
}

void VideoRewardOnScene::HandleOnVideoWatchedAction(BonusType bonus)
{
    // The amount is read now, not at the press: 200 then and 240 now pay 720.
    if (TakeAnswer(bonus))
        Collect(VideoReward());
}

void VideoRewardOnScene::HandleOnVideoFailedEvent(BonusType bonus)
{
    if (TakeAnswer(bonus))
        HoldProgress::Current().GetInVehicleProgressValue = 0;
}

void VideoRewardOnScene::Collect(int money)
{
    Wallet::SetMoneyAmount(Amounts::Sum(Wallet::MoneyAmount(), money));
    SetAmountRewardGranted(0);
    PlaySound("take_money");
    HoldProgress::Current().GetInVehicleProgressValue = 0;
    // At once, without waiting for the next Refresh.
    ShowPanels(false);
}

void DescribeVideoRewardOnScene(Engine::Types& types)
{
    using Pile = VideoRewardOnScene;
    types.Add<Pile>("VideoRewardOnScene")
        .Base<Component>()
        .Field("uniqueId", &Pile::uniqueId)
        .Field("rewardText", &Pile::rewardText)
        .Field("videoRewardText", &Pile::videoRewardText)
        .Field("rewardPanel", &Pile::rewardPanel)
        .Field("videoRewardPanel", &Pile::videoRewardPanel)
        .Operation("ButtonCollectReward", &Pile::ButtonCollectReward)
        .Operation("ButtonVideoCollectReward", &Pile::ButtonVideoCollectReward);
}
