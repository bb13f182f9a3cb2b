/*
 * Spends the player's money on a pistol, machines and upgrades, and keeps enough back for what
 * matters more. The helpers at the top work out what he wants and can afford from the wallet and
 * the missions won, and the methods of Shopper turn that into walking, keys and clicks. Each
 * method returns true when it has used the frame, so callers can chain them by priority and call
 * again in the next frame until the purchase is done. Nothing is remembered in between; each call
 * judges the game as it stands.
 */
#include "Career/Shopper.h"

#include "Career/Me.h"
#include "Career/Skills/Racing.h"
#include "Engine/Objects/Scene.h"
#include "Game/Base/Economy/EquippedWeapons.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/VehicleParameter.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Kit/KeyCap.h"
#include "Game/Front/Screens/Menus/MainMenuWindow.h"
#include "Game/Front/Screens/Menus/RateMeWindow.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Stores/GunStoreWindow.h"
#include "Game/Front/Screens/Upgrades/UIUpgradeButton.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/RewardSpots/VideoRewardOnScene.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "UI/Effects/Effect.h"

namespace {

// Counted in missions won.
constexpr int SavesForCrawler = 3;
constexpr int SavesForPistol = 7;
constexpr int SavesForExcavator = 8;

constexpr float WorthTheWay = 40; // Metres.

bool HasWon(int missions)
{
    return MissionController::MissionsCompletedAmount() >= missions;
}

const VehicleStats* WantedMachine()
{
    // The first that is due and still locked is the one he saves for, so the excavator waits for
    // the crawler even after eight wins.
    for (const auto& [name, from] : {std::pair{"Caterpillar", SavesForCrawler}, {"Excavator", SavesForExcavator}}) {
        const VehicleDriver* machine =
            VehiclesController::Instance ? VehiclesController::Instance->GetVehicleDriver(name) : nullptr;
        if (machine && HasWon(from) && !machine->vehicleStats->IsUnlocked())
            return machine->vehicleStats.Get();
    }
    return nullptr;
}

// Live, or the next job.
bool IsGunfight()
{
    return MissionController::Ins->GetCurrentMissionDetails()->type == MissionType::Kill;
}

// 0 when he wants none.
int PistolPrice()
{
    const auto* store = FindWindow<GunStoreWindow>();
    // He wants one after seven wins, or earlier for a gunfight, and only while he has no gun
    // equipped.
    if (!store || !(HasWon(SavesForPistol) || IsGunfight()) || !EquippedWeapons::EquipedGunName().empty())
        return 0;
    // Relies on the store listing an item named pistol.
    return std::ranges::find(store->items, "pistol", &WeaponParameters::name)->GetPrice();
}

// What he can spend and still afford the next race, after the first, whose turbo is a gift.
int Spare()
{
    return Wallet::MoneyAmount() - (MissionController::BonusMissionCounter() > 0 ? Racing::TurboPrice() : 0);
}

bool AffordsPistol()
{
    // A price of 0 means that he wants none, so it must not pass as affordable.
    return PistolPrice() > 0 && PistolPrice() <= Spare();
}

// The button of the cheapest, so that all grow alike. None when he must save.
const SceneObject* WantedUpgrade(const Component* panel)
{
    if (!panel || !HasWon(1))
        return nullptr;
    const VehicleStats* machine = WantedMachine();
    // What is left after everything he saves for: of 1000, with 200 for the turbo, 300 for the
    // pistol and 400 for the machine, 100. It can fall below zero, and then no upgrade with a
    // price is bought.
    const int budget = Spare() - PistolPrice() - (machine ? machine->vehicleParameter->RemainingPrice() : 0);
    const auto price = [](const UIUpgradeButton* button) {
        return UpgradeController::Instance->GetCost(button->upgradeName);
    };
    const UIUpgradeButton* cheapest =
        std::ranges::min(panel->Object().GetComponentsInChildren<UIUpgradeButton>(true), {}, price);
    return price(cheapest) > static_cast<float>(budget) ? nullptr : &cheapest->Object();
}

} // namespace

bool Shopper::OpenWeaponStore()
{
    // He has to be on foot before he presses B. While he is still getting out this is already
    // true, so no other errand steers him meanwhile.
    return AffordsPistol() && (!pilot.GetOut() || hands.TapIfOffered(Key::B));
}

bool Shopper::ArmForGunfight()
{
    return IsGunfight() && OpenWeaponStore();
}

bool Shopper::RunErrands()
{
    // The order is the priority: money nearby comes first, and upgrades get what the others leave.
    return FetchMoney() || OpenWeaponStore() || BuyMachine() || BuyUpgrade();
}

bool Shopper::UseWeaponStore()
{
    // The rating window is left to the reader, even with the store open behind it.
    if (IsWindowHidden<GunStoreWindow>() || !IsWindowHidden<RateMeWindow>())
        return false;
    const SceneObject& body = *FindWindow<GunStoreWindow>()->Object().Find("Frame/Body");
    const SceneObject* buy = body.Find("List/Rows/pistol/Buy");
    // Where the pistol's button is not found he clicks Guns first, and buys in a later call. With
    // the gun equipped the price becomes 0, and the next call closes the store.
    if (AffordsPistol())
        hands.Click(buy ? *buy : *body.Find("Guns"));
    else
        hands.Tap(Key::Escape);
    hands.Rest(1);
    return true;
}

bool Shopper::StandOn(const SceneObject& pad)
{
    // In a vehicle that he may not leave the errand is given up for this frame, so that others get
    // their turn.
    if (PlayerInteraction::PlayerInVehicle() && !KeyCap::IsOffered(Key::G))
        return false;
    if (pilot.GetOut())
        pilot.GoTo(pad.Position(), 0.5f, &pad);
    return true;
}

bool Shopper::FetchMoney()
{
    // Only a pile less than 40 m away whose panel is active is worth the walk.
    const auto* pile = Scenes::FindFirst<VideoRewardOnScene>();
    return pile && pile->rewardPanel->IsActiveInTree() && Me::WayTo(pile->Object().Position()) < WorthTheWay
        && StandOn(*pile->rewardPanel);
}

bool Shopper::BuyMachine()
{
    const VehicleStats* machine = WantedMachine();
    // Compares with Spare alone, so the pistol's price is not held back here as it is for
    // upgrades.
    return machine && machine->buyButton->IsActiveInTree() && machine->vehicleParameter->RemainingPrice() <= Spare()
        && StandOn(*machine->buyButton);
}

bool Shopper::BuyUpgrade()
{
    const GameplayWindow& window = *FindWindow<GameplayWindow>();
    const SceneObject* button = WantedUpgrade(window.upgradeButtonsAnimation.Get());
    if (!button)
        return false;
    // With the panel closed, Tab comes first and the click follows in a later frame.
    if (window.upgradeButtonState)
        hands.Click(*button);
    else
        hands.TapIfOffered(Key::Tab);
    return true;
}

bool Shopper::UseMainMenu()
{
    const auto* menu = FindWindow<MainMenuWindow>();
    // The same choice as in the street, but from the menu's own panel, and only while no rating
    // window shows.
    const SceneObject* button = menu && menu->IsVisible() && IsWindowHidden<RateMeWindow>()
        ? WantedUpgrade(menu->upgradeButtonsAnimation.Get())
        : nullptr;
    if (!button)
        return false;
    hands.Click(*button);
    return true;
}
