/*
 * Buys vehicles, skins, weapons and video rewards through the store windows and checks the wallet,
 * the ownership records and the screen that follows. A purchase the player cannot afford leads to
 * StoreWindow, scrolled to the missing currency, and Escape leads back. Many balances are set to
 * the exact price or just below it. Tickets stand in for watched videos, and QuixPluginsBinding
 * reports how a video ended.
 */
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Controls/ScrollArea.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/EquippedWeapons.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Front/Screens/Play/ResourcesHUD.h"
#include "Game/Front/Screens/Stores/CarStoreWindow.h"
#include "Game/Front/Screens/Stores/GunStoreWindow.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Front/Screens/Widgets/UIVideoRewardButton.h"
#include "Game/Front/Screens/Widgets/WaitingWindow.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Weapons/Weapon.h"
#include "Game/Town/Shell/Weapons/WeaponsController.h"
#include "Game/Town/Vehicles/Skins/VehicleSkinsManager.h"
#include "ScreenWorld.h"

#include <fmt/chrono.h>
#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// GoogleTest builds a new fixture for each test, so each has its own world, already started.
class Stores : public testing::Test {
protected:
    void SetUp() override { world.Start(); }

    // The row is scrolled into view first.
    void ClickInList(const std::string& row, const std::string& button)
    {
        // Scroll positions run from 1 at the top to 0 at the bottom. In a list of five, the row at
        // index 1 has a share of 0.25 and is scrolled to 0.75. The list needs at least two rows,
        // because the divisor is the count minus one.
        const SceneObject& object = world.Find(row);
        const float share =
            static_cast<float>(object.SiblingIndex()) / static_cast<float>(object.Parent()->ChildCount() - 1);
        object.GetComponentInParents<Engine::ScrollArea>()->SetPosition({0, 1 - share});
        // The list gets two frames to move before the click looks for the button.
        world.RunFrames(2);
        world.Click(row + "/" + button);
    }

    // 1 at the top.
    float StorePosition()
    {
        EXPECT_TRUE(world.Window<StoreWindow>().IsVisible());
        return world.Window<StoreWindow>().scrollRect->Position().y;
    }

    ScreenWorld world;
};

} // namespace

TEST_F(Stores, AFailedPurchaseOpensTheSectionOfItsCurrencyAndBackReturns)
{
    Wallet::SetMoneyAmount(599);
    world.Press(Key::V);
    ClickInList("CarStoreWindow/Coupe", "Buy");
    // The section for red diamonds lies at 0.5 and the one for money at 1, so the position tells
    // which currency was missing.
    EXPECT_NEAR(StorePosition(), 0.5f, 0.01f);
    EXPECT_TRUE(world.Window<ResourcesHUD>().IsVisible());
    world.Press(Key::Escape);
    EXPECT_TRUE(world.Window<ResourcesHUD>().IsVisible());
    ClickInList("CarStoreWindow/Hatchback", "Buy");
    EXPECT_NEAR(StorePosition(), 1, 0.01f);
    EXPECT_EQ(Wallet::MoneyAmount(), 599);
    EXPECT_FALSE(VehicleCatalogue::IsBought("Hatchback"));

    world.Press(Key::Escape);
    world.Click("CarStoreWindow/Close");
    EXPECT_TRUE(world.Window<GameplayWindow>().IsVisible());
    // The resource display stays up from one store to the next and goes only when play is back.
    EXPECT_TRUE(world.Window<ResourcesHUD>().IsHidden());
}

TEST(VehicleStore, OffersNoMachineThatTheOnlyWorldOfItsTitleLacks)
{
    // Another title is needed here, so the world is built directly instead of by the fixture.
    ScreenWorld world("Glenmorvy", "FirstDay");
    world.Start();
    const std::vector<VehicleParameter*> vehicles = VehicleCatalogue::GetAllVehicles();
    // The count also makes sure that the loop below has something to check.
    EXPECT_EQ(vehicles.size(), 5u);
    for (const VehicleParameter* vehicle : vehicles)
        EXPECT_TRUE(VehicleSkinsManager::IsInLevel(vehicle->skinFolderName)) << vehicle->keyHashName;
}

TEST_F(Stores, ABlockedStoreStaysShut)
{
    auto& store = world.Window<StoreWindow>();
    store.blockStoreWindow = true;
    store.ShowGemsSection();
    bool hasFailed = false;
    // A refused show must call the second callback, so that the caller is not left waiting.
    store.Show([] {}, [&] { hasFailed = true; });
    world.Settle();
    EXPECT_TRUE(hasFailed);
    EXPECT_TRUE(store.IsHidden());
    EXPECT_TRUE(world.Window<ResourcesHUD>().IsHidden());
}

TEST_F(Stores, AVehicleCostsWhatRemainsAndIsThenPaintedAndDriven)
{
    world.Spawn("Vehicles/Machines/Excavator").SetPosition({10, 0, 10});
    // Payments in parts count towards the price: after 700, another 200 remain, and 250 - 200
    // leaves 50.
    VehicleCatalogue::GetVehicleParameters("Excavator")->AddMoneyPartially(700);
    Wallet::SetMoneyAmount(250);
    world.Press(Key::V);
    EXPECT_EQ(world.TextOf("CarStoreWindow/Excavator/Buy/Price"), "200");
    ClickInList("CarStoreWindow/Excavator", "Buy");
    EXPECT_EQ(Wallet::MoneyAmount(), 50);
    EXPECT_TRUE(VehicleCatalogue::IsBought("Excavator"));
    for (const char* part : {"Skins", "Use"})
        EXPECT_FALSE(world.Shows(std::string("CarStoreWindow/Tipper/") + part)) << "It is not in this level.";

    // Without diamonds the skin leads to the store. With exactly 3 it is bought and put on at
    // once.
    world.Click("CarStoreWindow/Excavator/Skins/1");
    EXPECT_NEAR(StorePosition(), 0.5f, 0.01f);
    world.Press(Key::Escape);
    Wallet::SetRedDiamondsAmount(3);
    ClickInList("CarStoreWindow/Excavator", "Skins/1");
    EXPECT_EQ(VehicleSkinsManager::GetCurrentSkin("Vehicles/Excavator"), "1");
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 0);

    world.Click("CarStoreWindow/Excavator/Use");
    EXPECT_TRUE(world.Window<CarStoreWindow>().IsHidden());
    EXPECT_TRUE(PlayerInteraction::PlayerInVehicle());
}

TEST_F(Stores, VehicleRowsFollowTheRecords)
{
    auto& records = VehicleCatalogue::Ins->vehicles;
    // The list on the right is built from copies before the assignment replaces the records. One
    // vehicle appears twice on purpose and must get a single row, at its first position.
    records = {records[4], records[0], records[4]};
    const SceneObject& rows = *world.Open<CarStoreWindow>().content;
    std::vector<std::string> shown;
    for (int i = 0; i < rows.ChildCount(); i++) {
        // Rows without a vehicle may remain in the list as inactive children, so only active ones
        // count.
        if (rows.Child(i).IsActive())
            shown.push_back(rows.Child(i).Name());
    }
    EXPECT_EQ(shown, (std::vector<std::string>{"Excavator", "Skid Steer"}));
}

TEST_F(Stores, DotsAreJudgedEveryFiveMinutesAndAVisitClearsThem)
{
    // Moves the stored time of the last judgement, written in UTC, into the past; negative seconds
    // put it into the future. The dot is judged again when the money is set, so each case calls
    // this first.
    const auto judgedAgo = [](int seconds) {
        Preferences::SetText(
            "CarStoreWindow_AttentionDotLastTime", fmt::format("{:%FT%TZ}", fmt::gmtime(std::time(nullptr) - seconds)));
    };
    Wallet::SetMoneyAmount(1);
    judgedAgo(200);
    // Only 200 of the 300 seconds have passed, so the dot stays as it was although the money would
    // now be enough.
    Wallet::SetMoneyAmount(300);
    EXPECT_FALSE(world.Shows("Garage/Dot"));
    judgedAgo(301);
    Wallet::SetMoneyAmount(300);
    EXPECT_TRUE(world.Shows("Garage/Dot"));
    judgedAgo(-10'000); // By a clock that was ahead.
    // A time in the future does not block judging: the dot is judged at once and goes, as 1 buys
    // nothing.
    Wallet::SetMoneyAmount(1);
    EXPECT_FALSE(world.Shows("Garage/Dot"));
    judgedAgo(301);
    Wallet::SetMoneyAmount(300);
    EXPECT_FALSE(world.Shows("Shortcuts/Weapons/Dot"));

    // Each store keeps its own time, so the calls above left the weapons alone. A text that is no
    // valid time counts as long ago.
    Preferences::SetText("GunStoreWindow_AttentionDotLastTime", "26.12.26 14:00");
    Wallet::SetMoneyAmount(300);
    EXPECT_TRUE(world.Shows("Shortcuts/Weapons/Dot"));

    world.Press(Key::V);
    world.Press(Key::Escape);
    Wallet::SetMoneyAmount(400);
    // More money alone does not bring the dot back right after the visit.
    EXPECT_FALSE(world.Shows("Garage/Dot"));
}

TEST_F(Stores, ABoughtGunIsInThePlayersHandAndLeavesTheMeleeWeaponAlone)
{
    EXPECT_FALSE(PlayerInventoryModule::ShootingAllowed());
    Wallet::SetMoneyAmount(149);
    world.Press(Key::B);
    EXPECT_TRUE(world.Shows("GunStoreWindow/fists/InUse"));
    world.Click("GunStoreWindow/Guns");
    world.Click("GunStoreWindow/pistol/Buy");
    // One short of the price of 150, so the store opens at the money section.
    EXPECT_NEAR(StorePosition(), 1, 0.01f);
    world.Press(Key::Escape);

    Wallet::SetMoneyAmount(150);
    world.Click("GunStoreWindow/pistol/Buy");
    EXPECT_EQ(Wallet::MoneyAmount(), 0);
    EXPECT_TRUE(world.Shows("GunStoreWindow/pistol/InUse"));
    EXPECT_EQ(Preferences::GetInt("Boughtpistol"), 5);
    // A gun and a melee weapon are equipped side by side, so buying the pistol leaves the fists in
    // use.
    EXPECT_EQ(Preferences::GetInt("Equippedfists"), 5);
    EXPECT_TRUE(PlayerInventoryModule::ShootingAllowed());
}

TEST_F(Stores, EveryWeaponOnSaleCanBeDrawn)
{
    Wallet::SetMoneyAmount(10000);
    Wallet::SetRedDiamondsAmount(100);
    for (const WeaponParameters& weapon : world.Window<GunStoreWindow>().items) {
        if (weapon.IsBought())
            continue;
        world.Press(Key::B);
        // The list shows one kind at a time, so the tab has to be chosen before the row can be
        // clicked.
        world.Click(weapon.isGun ? "GunStoreWindow/Guns" : "GunStoreWindow/Melee");
        world.Click("GunStoreWindow/" + weapon.name + "/Buy");
        world.Press(Key::Escape);
        world.ClickAt(ScreenWorld::MiddleOf(world.Find(weapon.isGun ? "Actions/Aim" : "Actions/Punch")));
        EXPECT_EQ(Player::Instance->weaponsController->currentWeapon->Object().Name(), weapon.name);
        world.Run(1s);
    }
}

TEST_F(Stores, OneWeaponOfEachKindIsEquippedAndUseClosesTheStore)
{
    auto& store = world.Window<GunStoreWindow>();
    // Only the first item of the real list is kept, and the test's own weapons follow it.
    store.items.resize(1);
    store.items.push_back({.name = "pistol", .price = 1020, .isGun = true});
    store.items.push_back({.name = "rifle", .useRedDiamonds = true, .price = 7, .isMelee = true, .isGun = true});
    store.items.push_back({.name = "launcher", .isGun = true, .inaccessible = true});
    Wallet::SetMoneyAmount(1000);
    Wallet::SetRedDiamondsAmount(7);
    world.Press(Key::B);
    world.Click("GunStoreWindow/Guns");
    // The inaccessible launcher gets no row, which leaves the pistol and the rifle.
    EXPECT_EQ(store.content->ChildCount(), 2);
    world.Click("GunStoreWindow/pistol/Buy");
    world.Click("GunStoreWindow/rifle/Buy");
    // The pistol, listed at 1020, is charged as 1000, and the rifle takes the 7 diamonds, so both
    // balances end at 0.
    EXPECT_EQ(Wallet::MoneyAmount() + Wallet::RedDiamondsAmount(), 0);
    EXPECT_EQ(store.GetEquipedWeapon()->name, "rifle") << "Being of both kinds, it replaces both.";

    world.Click("GunStoreWindow/pistol/Use");
    EXPECT_TRUE(store.IsHidden());
    EXPECT_EQ(EquippedWeapons::EquipedGunName(), "pistol");
    // Using the pistol takes the gun's place from the rifle, which is item 2.
    EXPECT_FALSE(store.items[2].IsEquipped());
}

TEST_F(Stores, ATicketPaysOnlyTheOfferThatAskedAndTheOfferGrows)
{
    Wallet::SetTicketsAmount(2);
    world.Open<StoreWindow>();
    world.Click("StoreMoney/Watch");
    // The ticket replaces the video, so the reward arrives with the click. The next offer rises
    // from 200 to 250, while the diamond offer is untouched.
    EXPECT_EQ(Wallet::MoneyAmount(), 200);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 0);
    EXPECT_EQ(world.TextOf("StoreMoney/Reward"), "250");
    world.Click("StoreDiamonds/Watch");
    EXPECT_EQ(Wallet::MoneyAmount(), 200);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 3);
    EXPECT_EQ(Wallet::TicketsAmount(), 0);
    EXPECT_EQ(Preferences::GetInt("VideoWatchedStoreDiamonds"), 1);
}

TEST_F(Stores, TheMoneyForAVideoFollowsThePricesOfUpgrades)
{
    for (int index = 0; index < 6; index++)
        UpgradeController::Instance->IncreaseUpgrade(index, 15);
    world.Open<StoreWindow>();
    // The offer started at 200 in the other tests; fifteen levels on each of six upgrades double
    // it.
    EXPECT_EQ(world.TextOf("StoreMoney/Reward"), "400");
}

TEST_F(Stores, RefusedAndCancelledRequestsPayNothingLater)
{
    QuixPluginsBinding& binding = *QuixPluginsBinding::Instance();
    Engine::Application::OverrideReachability(Engine::Reachability::None); // A request then waits for some seconds.
    world.Open<StoreWindow>();
    world.Click("StoreMoney/Watch");
    // The second offer asks while the first is still waiting and is turned away. The success that
    // follows must pay the first alone, hence 200 and no diamonds.
    world.Find("StoreDiamonds").GetComponentInChildren<UIVideoRewardButton>()->TryWatchVideoButton();
    binding.VideoWatchedWithSuccess();
    EXPECT_EQ(Wallet::MoneyAmount(), 200);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 0);

    world.Click("StoreDiamonds/Watch");
    binding.VideoWatchingCanceled();
    Wallet::SetTicketsAmount(1);
    // The ticket makes this unrelated video succeed at once. The cancelled diamond offer must have
    // dropped its claim by then, or it would be paid now.
    binding.ShowVideo(BonusType::video_button_reward);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 0);
}

TEST_F(Stores, TheWaitingWindowGoesByItselfAndASecondShowGetsItsFullTime)
{
    auto& waiting = world.Open<WaitingWindow>();
    world.Run(2s);
    waiting.Hide();
    world.Settle();
    world.Open<WaitingWindow>();
    world.Run(2.8s);
    // The first show lasted 2 seconds before it was hidden. Had its timer lived on, it would have
    // closed the second show early; instead the window stays past 2.8 seconds and is gone by 3.3.
    EXPECT_TRUE(waiting.IsVisible());
    world.Run(0.5s);
    EXPECT_TRUE(waiting.IsHidden());
}
