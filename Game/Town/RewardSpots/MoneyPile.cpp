/*
 * Offers the money of a pile for collection and refreshes its labels and panels by a timer. A
 * subclass supplies the amount, the fullness, the purpose of the video and the way to empty the
 * pile. Both buttons end in Collect, the video button by way of HearOfVideo. From the request
 * until its answer isVideoButtonPressed locks them both.
 */
#include "Game/Town/RewardSpots/MoneyPile.h"

#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/KiloFormat.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/IVideos.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Vehicles/Pads/HoldProgress.h"

#include <utility>

namespace {

constexpr double VideoMultiplier = 3;
constexpr float RefreshInterval = 0.3f;

} // namespace

void MoneyPile::OnStart()
{
    ShowPanels(false);
    CallLater(&MoneyPile::Refresh, RefreshInterval, RefreshInterval);
}

int MoneyPile::VideoReward() const
{
    return Amounts::Whole(VideoMultiplier * GetReward());
}

void MoneyPile::Refresh()
{
    if (rewardText)
        rewardText->text = WithSeparators(GetReward());
    if (videoRewardText)
        videoRewardText->text = WithSeparators(VideoReward());
    // The fullness decides and not the amount, so a subclass can hold back a pile that is still
    // too small to offer.
    ShowPanels(Fullness() > 0);
}

void MoneyPile::ShowPanels(bool areShown) const
{
    SetAllActive({rewardPanel, videoRewardPanel}, areShown);
}

void MoneyPile::ButtonCollectReward()
{
    if (!isVideoButtonPressed)
        Collect(GetReward());
}

void MoneyPile::ButtonVideoCollectReward()
{
    const bool canWatch = IVideos::Ins && (IVideos::Ins->IsVideoAvailable(Purpose()) || Wallet::TicketsAmount() > 0);
    // The exchange sets the flag and turns away a second press in one step. It is reached only
    // when a video or a ticket can be had, so a vain press locks nothing.
    if (!canWatch || std::exchange(isVideoButtonPressed, true))
        return;
    // When the request is refused, the flag must be released here, or both buttons would stay
    // locked.
    if (!AskForVideo(Purpose(), *this, &MoneyPile::HearOfVideo))
        isVideoButtonPressed = false;
}

void MoneyPile::HearOfVideo(bool wasWatched)
{
    isVideoButtonPressed = false;
    // The amount is read now and not at the press, so money that arrived meanwhile is tripled too.
    if (wasWatched)
        Collect(VideoReward());
    else
        HoldProgress::Current().GetInVehicleProgressValue = 0;
}

void MoneyPile::Collect(int money)
{
    Wallet::AddMoney(money);
    Empty();
    PlaySound("take_money");
    HoldProgress::Current().GetInVehicleProgressValue = 0;
    ShowPanels(false);
}

void DescribeMoneyPile(Engine::Types& types)
{
    types.Add<MoneyPile>("MoneyPile")
        .Base<Component>()
        .Field("rewardText", &MoneyPile::rewardText)
        .Field("videoRewardText", &MoneyPile::videoRewardText)
        .Field("rewardPanel", &MoneyPile::rewardPanel)
        .Field("videoRewardPanel", &MoneyPile::videoRewardPanel)
        .Operation("ButtonCollectReward", &MoneyPile::ButtonCollectReward)
        .Operation("ButtonVideoCollectReward", &MoneyPile::ButtonVideoCollectReward);
}
