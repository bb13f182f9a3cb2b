/*
 * Pays for a watched video at a cash machine and raises the payout for the next one. OnClick asks
 * for the video, and HearOfVideo fills the wallet once it was watched. The extra is stored and
 * common to all machines, so a repeating timer refreshes the label of each, and the same timer
 * shows or hides the machine.
 */
#include "Game/Town/RewardSpots/ATMController.h"

#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/IVideos.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Shell/Character/Player.h"

namespace {

constexpr float RewardsInPayout = 4;
constexpr float PayoutStep = 50;
constexpr int GrowthPerVideo = 100;
constexpr float SightDistance = 60; // Metres.

StoredValue<int> Extra()
{
    return {"AtmMoreMoneyPerVideo", 50};
}

} // namespace

int ATMController::AtmMoreMoneyPerVideo()
{
    return Extra().Get();
}

void ATMController::SetAtmMoreMoneyPerVideo(int value)
{
    Extra().Set(value);
}

int ATMController::Payout()
{
    // With a default reward of 200 and an extra of 50 this is 850, already a multiple of
    // PayoutStep; one video later it is 950.
    const float money =
        RewardsInPayout * UpgradeController::DefaultReward() + static_cast<float>(AtmMoreMoneyPerVideo());
    return Amounts::Whole(Amounts::RoundedTo(PayoutStep, money));
}

void ATMController::OnStart()
{
    UpdateView();
    // Hidden until the first check half a second later, which decides whether it may be seen.
    SetActive(atmParent, false);
    CallLater(&ATMController::UpdateAvailability, 0.5f, 1);
}

void ATMController::UpdateAvailability()
{
    // Without a player the machine counts as far away and stays hidden.
    const bool isNear =
        Player::Instance && Distance(Player::Instance->Object().Position(), Object().Position()) < SightDistance;
    SetActive(atmParent, isNear && IVideos::Ins && IVideos::Ins->IsOffered());
    // Upgrades, and videos at other machines, raise the payout.
    UpdateView();
}

void ATMController::UpdateView()
{
    if (cashText)
        cashText->text = Format("{0}$", Payout());
}

void ATMController::OnClick()
{
    AskForVideo(BonusType::video_atm_reward, *this, &ATMController::HearOfVideo);
}

void ATMController::HearOfVideo(bool wasWatched)
{
    if (!wasWatched)
        return;
    // Paid before the extra grows, so that this video earns the old sum and only the next one the
    // higher.
    Wallet::AddMoney(Payout());
    SetAtmMoreMoneyPerVideo(Amounts::Sum(AtmMoreMoneyPerVideo(), GrowthPerVideo));
    UpdateView();
}

void DescribeATMController(Engine::Types& types)
{
    types.Add<ATMController>("ATMController")
        .Base<Component>()
        .Field("atmParent", &ATMController::atmParent)
        .Field("cashText", &ATMController::cashText)
        .Operation("OnClick", &ATMController::OnClick);
}
