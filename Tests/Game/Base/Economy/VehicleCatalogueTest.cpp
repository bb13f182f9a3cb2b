/*
 * Checks the records of the vehicles: their rounded prices, payment by instalments, buying with
 * the wallet and finding them by key. Most tests make a Store, which spawns the economy and notes
 * the key of each vehicle announced as bought, so that a purchase announced twice or not at all is
 * seen.
 */
#include "Game/Base/Economy/VehicleCatalogue.h"

#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

namespace {

struct Store : GameWorld {
    Store() { Spawn("Shell/Economy"); }

    std::vector<std::string> bought;
    // Declared after the list it fills, so it stops listening before that list is gone. It
    // captures this, so a Store has to stay where it was made.
    Subscription listening =
        VehicleCatalogue::OnVehicleBoughtEvent().Subscribe([this](const std::string& key) { bought.push_back(key); });
};

} // namespace

TEST(VehicleCatalogue, RoundsPricesToFiftyWithHalvesToTheEvenSide)
{
    // 1025 is 20.5 fifties and goes to 20, which is 1000; 1075 is 21.5 and goes to 22, which is
    // 1100.
    for (const auto& [price, rounded] : {std::pair(0, 0), {1020, 1000}, {1025, 1000}, {1075, 1100}}) {
        VehicleParameter record;
        record.price = price;
        EXPECT_EQ(record.GetStartingPrice(), rounded);
    }
}

TEST(VehicleCatalogue, TheLastInstalmentBuysOnce)
{
    Store store;
    const VehicleParameter& excavator = *VehicleCatalogue::GetVehicleParameters("Excavator (2)");
    // Both instalments are paid, because the first answers false. Of the price of 900 there remain
    // 100.
    EXPECT_FALSE(excavator.AddMoneyPartially(400) || excavator.AddMoneyPartially(400));
    EXPECT_EQ(excavator.GetPrice(), 100);
    // The record was asked for with a number in brackets, but its payments are stored under the
    // bare name.
    EXPECT_EQ(Preferences::GetInt("CarStoreWindow_PartialPaymentAmountExcavator"), 800);
    // More than the remaining 100 is taken as the last instalment, and the sum paid so far is
    // cleared.
    EXPECT_TRUE(excavator.AddMoneyPartially(150));
    EXPECT_EQ(Preferences::GetInt("CarStoreWindow_Is_BoughtExcavator"), 5);
    EXPECT_EQ(excavator.PartialPaymentAmount(), 0);

    const VehicleParameter& hatchback = *VehicleCatalogue::GetVehicleParameters("Hatchback");
    // An instalment is refused here even though it exceeds the price: the price stays 600 and
    // nothing is announced.
    EXPECT_FALSE(hatchback.AddMoneyPartially(9000));
    EXPECT_EQ(hatchback.GetPrice(), 600);
    EXPECT_EQ(store.bought, std::vector<std::string>{"Excavator"});
}

TEST(VehicleCatalogue, ChargesWhatRemainsInTheRightCurrency)
{
    Store store;
    const VehicleParameter& crawler = *VehicleCatalogue::GetVehicleParameters("Bulldozer Caterpillar");
    const VehicleParameter& coupe = *VehicleCatalogue::GetVehicleParameters("Coupe");
    // All others are made his own, so that only these two can decide whether something can be
    // bought.
    for (const VehicleParameter* record : VehicleCatalogue::GetAllVehicles())
        record->SetIsBought(record != &crawler && record != &coupe);
    Wallet::SetMoneyAmount(120);
    EXPECT_FALSE(
        VehicleCatalogue::CanBuySomething() || VehicleCatalogue::TryBuy(crawler) || VehicleCatalogue::TryBuy(coupe));
    // After 250 there remain 50 of the crawler's price, which the 120 in the wallet can pay.
    crawler.AddMoneyPartially(250);
    EXPECT_TRUE(VehicleCatalogue::CanBuySomething());
    Wallet::SetRedDiamondsAmount(50);
    // The second purchase of the crawler succeeds without a charge or an announcement: 120 - 50 =
    // 70 is taken once, and the coupe costs the 50 diamonds.
    for (const VehicleParameter* record : {&crawler, &crawler, &coupe})
        EXPECT_TRUE(VehicleCatalogue::TryBuy(*record));
    EXPECT_EQ(Wallet::MoneyAmount(), 70);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 0);
    EXPECT_EQ(store.bought, (std::vector<std::string>{"Bulldozer Caterpillar", "Coupe"}));
}

TEST(VehicleCatalogue, FindsEachRecordByItsOwnKeyOrTakesThoseOfTheLevel)
{
    Store store;
    for (const VehicleParameter* record : VehicleCatalogue::GetAllVehicles()) {
        EXPECT_EQ(VehicleCatalogue::GetVehicleParameters(record->keyHashName), record);
        // What costs nothing is owned from the start, and nothing else is.
        EXPECT_EQ(record->IsBought(), record->price == 0) << record->keyHashName;
    }
    EXPECT_FALSE(VehicleCatalogue::IsBought("Submarine"));

    store.Spawn("Vehicles/Machines/Hauler");
    SceneObject::Create("Level").AddComponent<VehiclesController>();
    // From here on the list holds the vehicles of the level alone, which is the one hauler.
    VehicleCatalogue::Ins->loadVehiclesFromLevel = true;
    ASSERT_EQ(VehicleCatalogue::GetAllVehicles().size(), 1u);
    EXPECT_EQ(VehicleCatalogue::GetAllVehicles()[0]->keyHashName, "Hauler");
}
