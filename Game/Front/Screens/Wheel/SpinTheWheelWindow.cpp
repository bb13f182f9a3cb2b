/*
 * Sells spins of a wheel for red diamonds and pays for the segment on which it stops. A click
 * takes the price, stores it as the stake and starts the spinner, whose stop event leads to Win;
 * that clears the stake, pays the prize and shows a copy of its item in a popup. The stake
 * outlives the game, so Initialize can give back a spin that never came to its result. UpdateView
 * sets the money prizes that Pay hands over later, and so runs at each showing.
 */
#include "Game/Front/Screens/Wheel/SpinTheWheelWindow.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Front/Screens/Wheel/WheelSpinner.h"
#include "Game/Town/Shell/Effects/Window_Confetti.h"
#include "UI/Controls/Label.h"

#include <cmath>

namespace {

constexpr float MoneyStep = 200;
constexpr int UpgradeLevels = 5;
constexpr float ItemScale = 1.3f;
constexpr float PopupSeconds = 4;

StoredFlag WasShown()
{
    return {"IsSpinWheelWindowShowed"};
}

// What the spin under way has cost.
StoredValue<int> Stake(const SpinTheWheelWindow& window)
{
    // The key is part of the name, so windows with different keys keep separate stakes.
    return {"WheelStake " + window.Key()};
}

// An upgrade that has all its levels.
bool WinsNothing(SpinTheWheelWindow::RewardType reward)
{
    using Type = SpinTheWheelWindow::RewardType;
    // For the money rewards the unsigned difference wraps round to a huge number, but the range is
    // tested before at() is reached, which then gets 0 to 2. Upgrade2 gives 4 - 3 = 1.
    const auto upgrade = static_cast<std::size_t>(reward) - static_cast<std::size_t>(Type::Upgrade1);
    return reward >= Type::Upgrade1 && reward <= Type::Upgrade3
        && UpgradeController::Instance->upgrades.at(upgrade).UpgradeLevel() >= Upgrade::TopLevel;
}

void PopIn(const Ref<SceneObject>& popup)
{
    const auto pulse = [popup] {
        Tween::Scale(
            *popup, Vector3::One() * 1.05f, 0.2f, {.ease = Ease::InOutSine, .loops = 4, .loop = TweenLoop::ToAndFro});
    };
    // A closing tween that still ran would shrink the popup again and hide it at its end.
    Tween::KillAll(*popup);
    popup->SetLocalScale({});
    popup->SetActive(true);
    Tween::Scale(*popup, Vector3::One(), 0.4f, {.ease = Ease::OutBack, .onCompleted = pulse});
}

} // namespace

bool SpinTheWheelWindow::IsSpinWheelWindowShowed()
{
    return WasShown().Get();
}

void SpinTheWheelWindow::SetIsSpinWheelWindowShowed(bool value)
{
    WasShown().Set(value);
}

void SpinTheWheelWindow::Initialize()
{
    // Rewards and segments belong together by index, so the length of the list replaces the count
    // set on the spinner.
    wheelSpinner->segmentCount = static_cast<int>(rewards.size());
    wheelSpinner->PassesOver = [this](int segment) { return WinsNothing(rewards.at(segment)); };
    Listen(wheelSpinner->OnWheelStopped, [this](int segmentIndex) { Win(segmentIndex); });
    // The spin is paid for already.
    const auto stop = [this] { wheelSpinner->StopAtOnce(); };
    // StopAtOnce raises OnWheelStopped, so Win still pays the prize and clears the stake before
    // everything is taken down.
    Listen(World::Current().Quitting, stop);
    Listen(Core::WillDeinitialize(), stop);
    // Of a game that was killed while it turned.
    if (const int stake = Stake(*this).Get(); stake > 0) {
        // Cleared before the refund, so the same stake is not given back twice. After a spin that
        // reached Win it is 0 already.
        Stake(*this).Set(0);
        Wallet::AddRedDiamonds(stake);
    }
    WindowWithWallet::Initialize();
}

void SpinTheWheelWindow::OnWillShow()
{
    WindowWithWallet::OnWillShow();
    UpdateView();
    CloseRewardPopup();
    SetIsSpinWheelWindowShowed(true);
}

void SpinTheWheelWindow::UpdateView()
{
    // The default reward is rounded up to a multiple of 200, and the other prizes are 2 and 5
    // times the result. From 450 come ceil(2.25) * 200 = 600, then 1200 and 3000.
    const double smallest = static_cast<double>(std::ceil(UpgradeController::DefaultReward() / MoneyStep)) * MoneyStep;
    moneyReward1 = Amounts::Whole(smallest);
    moneyReward2 = Amounts::Whole(2 * smallest);
    moneyReward3 = Amounts::Whole(5 * smallest);
    money1Label->SetContent(moneyReward1);
    money2Label->SetContent(moneyReward2);
    money3Label->SetContent(moneyReward3);
    spinCostLabel->SetContent(spinCost);
}

void SpinTheWheelWindow::ButtonSpinClicked()
{
    if (wheelSpinner->IsSpinning())
        return;
    if (Wallet::TrySpendRedDiamonds(spinCost)) {
        // Stored before the wheel turns, so that a record of the payment exists for as long as the
        // result is open.
        Stake(*this).Set(spinCost);
        wheelSpinner->Spin();
    } else {
        OfferCurrency(PriceType::RedDiamonds);
    }
    // In both cases the popup of an earlier prize makes way, for the new spin or for the offer of
    // diamonds.
    CloseRewardPopup();
}

void SpinTheWheelWindow::Win(int segmentIndex)
{
    // A stake left standing would be refunded by the next Initialize on top of the prize.
    Stake(*this).Set(0);
    Pay(rewards.at(segmentIndex));
    ShowRewardPopup(segmentIndex);
    PlaySound("spin_the_wheel_win");
    constexpr float confettiSeconds = 2;
    if (confetti)
        confetti->Show(confettiSeconds);
}

// Money is paid as UpdateView last computed it, which is what the labels show, even if the default
// reward has changed since.
void SpinTheWheelWindow::Pay(RewardType reward) const
{
    switch (reward) {
    case RewardType::Money1:
        return Wallet::AddMoney(moneyReward1);
    case RewardType::Money2:
        return Wallet::AddMoney(moneyReward2);
    case RewardType::Money3:
        return Wallet::AddMoney(moneyReward3);
    // The indices 0 to 2 must agree with those that WinsNothing derives, or the wheel would pass
    // over one upgrade and raise another.
    case RewardType::Upgrade1:
        return UpgradeController::Instance->IncreaseUpgrade(0, UpgradeLevels);
    case RewardType::Upgrade2:
        return UpgradeController::Instance->IncreaseUpgrade(1, UpgradeLevels);
    case RewardType::Upgrade3:
        return UpgradeController::Instance->IncreaseUpgrade(2, UpgradeLevels);
    case RewardType::Gems1:
        return Wallet::AddRedDiamonds(5);
    case RewardType::Gems2:
        return Wallet::AddRedDiamonds(7);
    case RewardType::Tickets1:
        return Wallet::AddTickets(2);
    case RewardType::Tickets2:
        return Wallet::AddTickets(4);
    }
}

void SpinTheWheelWindow::ShowRewardPopup(int rewardIndex)
{
    // The copy from an earlier win would otherwise stay under the same parent. Before the first
    // win there is none.
    Destroy(instantiatedReward.Get());
    instantiatedReward = Clone(*rewardItems.at(rewardIndex), {.parent = rewardPopupParent.Get()});
    instantiatedReward->SetLocalPosition({});
    instantiatedReward->SetLocalRotation({});
    instantiatedReward->SetLocalScale(Vector3::One() * ItemScale);
    if (auto* label = instantiatedReward->GetComponentInChildren<Halvern::UI::Label>(true))
        label->color = {0, 0, 0, 1};
    PopIn(rewardPopup);
    // A close still pending from an earlier win would cut the four seconds of this popup short.
    CancelCall(&SpinTheWheelWindow::CloseRewardPopup);
    CallLater(&SpinTheWheelWindow::CloseRewardPopup, PopupSeconds);
}

void SpinTheWheelWindow::CloseRewardPopup()
{
    // The references are captured by value, so the callback acts on the item that was on show when
    // closing began and needs nothing from the window.
    const auto putAway = [popup = rewardPopup, item = instantiatedReward] {
        popup->SetActive(false);
        Destroy(item.Get());
    };
    // Growing, pulsing or an earlier closing would go on writing the same scale.
    Tween::KillAll(*rewardPopup);
    Tween::Scale(*rewardPopup, {}, 0.3f, {.ease = Ease::InBack, .onCompleted = putAway});
}

void DescribeSpinTheWheelWindow(Engine::Types& types)
{
    using Type = SpinTheWheelWindow::RewardType;
    types.AddEnumeration<Type>("SpinTheWheelWindow.RewardType",
        {{"Money1", Type::Money1}, {"Money2", Type::Money2}, {"Money3", Type::Money3}, {"Upgrade1", Type::Upgrade1},
            {"Upgrade2", Type::Upgrade2}, {"Upgrade3", Type::Upgrade3}, {"Gems1", Type::Gems1}, {"Gems2", Type::Gems2},
            {"Tickets1", Type::Tickets1}, {"Tickets2", Type::Tickets2}});
    types.Add<SpinTheWheelWindow>("SpinTheWheelWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("wheelSpinner", &SpinTheWheelWindow::wheelSpinner)
        .Field("money1Label", &SpinTheWheelWindow::money1Label)
        .Field("money2Label", &SpinTheWheelWindow::money2Label)
        .Field("money3Label", &SpinTheWheelWindow::money3Label)
        .Field("spinCostLabel", &SpinTheWheelWindow::spinCostLabel)
        .Field("spinCost", &SpinTheWheelWindow::spinCost)
        .Field("rewardPopup", &SpinTheWheelWindow::rewardPopup)
        .Field("rewardPopupParent", &SpinTheWheelWindow::rewardPopupParent)
        .Field("confetti", &SpinTheWheelWindow::confetti)
        .Field("rewards", &SpinTheWheelWindow::rewards)
        .Field("rewardItems", &SpinTheWheelWindow::rewardItems)
        .Operation("ButtonSpinClicked", &SpinTheWheelWindow::ButtonSpinClicked)
        .Operation("CloseRewardPopup", &SpinTheWheelWindow::CloseRewardPopup);
}
