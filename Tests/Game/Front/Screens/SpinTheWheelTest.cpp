/*
 * Plays the prize wheel and compares what the player owns before and after a spin. A spin costs 5
 * red diamonds when it starts and pays when it ends, so the tests interrupt the time between: by
 * closing the window, by quitting and by killing the game. In each case the player must come out
 * with the prize or the price, and only once. Since the prize is drawn at random, tests either
 * read it from the wheel or fill the segments with one reward.
 */
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Front/Screens/Wheel/SpinTheWheelWindow.h"
#include "Game/Front/Screens/Wheel/WheelSpinner.h"
#include "Game/Missions/MissionController.h"
#include "KilledGame.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

using namespace std::chrono_literals;

namespace {

// All that a prize can raise, by the name of its segment without the number; upgrades with it.
std::map<std::string, int> Possessions()
{
    UpgradeController& upgrades = *UpgradeController::Instance;
    return {{"Money", Wallet::MoneyAmount()}, {"Gems", Wallet::RedDiamondsAmount()},
        {"Tickets", Wallet::TicketsAmount()}, {"Upgrade1", upgrades.GetUpgradeLevel("engine")},
        {"Upgrade2", upgrades.GetUpgradeLevel("loadout")}, {"Upgrade3", upgrades.GetUpgradeLevel("earnings")}};
}

// The name of its segment.
std::string PrizeUnderThePointer(const SpinTheWheelWindow& window)
{
    // The pointer is at the top of the wheel, so the winning item is the one highest on the
    // screen; its parent is the segment.
    const auto height = [](const Ref<SceneObject>& item) { return ScreenWorld::MiddleOf(*item).y; };
    return (*std::ranges::max_element(window.rewardItems, {}, height))->Parent()->Name();
}

} // namespace

TEST(SpinTheWheel, PaysWhatStandsUnderThePointer)
{
    ScreenWorld world;
    world.Start();
    auto& window = world.Open<SpinTheWheelWindow>();
    // The turn takes 0.1 seconds and each spin is given 0.2, so the wheel has stopped before the
    // prize is read.
    window.wheelSpinner->spinDuration = 0.1f;
    std::set<std::string> won;
    // Spinning goes on until each reward has been won, with 100 spins as the limit should one not
    // turn up.
    for (int spin = 0; spin < 100 && won.size() < window.rewards.size(); spin++) {
        Wallet::SetRedDiamondsAmount(5);
        auto expected = Possessions();
        // The wallet holds exactly the price, so the spin leaves 0, and a prize in gems is added
        // to that.
        expected["Gems"] = 0;
        world.Press(Key::Return);
        world.Run(0.2s);
        const std::string name = PrizeUnderThePointer(window);
        const std::string amount = world.TextOf("SpinTheWheelWindow/" + name);
        // Upgrade names are keys of the map as they stand. Other segments lose their last digit,
        // so that a segment such as "Money2" would count towards "Money".
        expected[expected.contains(name) ? name : name.substr(0, name.size() - 1)] += std::stoi(amount);
        ASSERT_EQ(Possessions(), expected) << name;
        ASSERT_EQ(world.TextOf("SpinTheWheelWindow/Popup/Place"), amount);
        won.insert(name);
    }
    EXPECT_EQ(won.size(), window.rewards.size());
    world.Run(4.5s);
    EXPECT_FALSE(world.Shows("SpinTheWheelWindow/Popup"));
}

TEST(SpinTheWheel, ChargesOnlyForASpinAndPaysAlsoWhenClosed)
{
    ScreenWorld world;
    world.Start();
    Wallet::SetRedDiamondsAmount(14);
    auto& window = world.Open<SpinTheWheelWindow>();
    std::ranges::fill(window.rewards, SpinTheWheelWindow::RewardType::Tickets1);
    world.Click("SpinTheWheelWindow/Spin");
    world.Click("SpinTheWheelWindow/Spin");
    // The second click falls into the running spin and costs nothing: 14 - 5 = 9.
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 9);
    world.Press(Key::Escape);
    world.Run(9s);
    EXPECT_EQ(Wallet::TicketsAmount(), 2);

    Wallet::SetRedDiamondsAmount(4);
    world.Open<SpinTheWheelWindow>();
    world.Click("SpinTheWheelWindow/Spin");
    // Four diamonds are one short of the price, so nothing is taken and the store opens instead.
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 4);
    EXPECT_FALSE(window.wheelSpinner->IsSpinning());
    EXPECT_TRUE(world.Window<StoreWindow>().IsVisible());
}

TEST(SpinTheWheel, PassesOverAnUpgradeThatCannotRise)
{
    ScreenWorld world;
    world.Start();
    const auto setLevels = [](int level) {
        for (Upgrade& upgrade : UpgradeController::Instance->upgrades)
            upgrade.SetUpgradeLevel(level);
    };
    auto& window = world.Open<SpinTheWheelWindow>();
    window.wheelSpinner->spinDuration = 0.2f;
    for (int spin = 0; spin < 40; spin++) {
        const bool buysTheLastMeanwhile = spin % 2 == 1;
        // On even spins the upgrades are at the top beforehand, and the wheel must not stop at
        // one. On odd spins they are one level below when the spin starts and reach the top while
        // it turns, so the wheel may stop at an upgrade that can no longer rise.
        setLevels(Upgrade::TopLevel - (buysTheLastMeanwhile ? 1 : 0));
        Wallet::SetRedDiamondsAmount(5);
        world.Press(Key::Return);
        setLevels(Upgrade::TopLevel);
        // Taken after the price was charged, so a difference can come only from the prize. An
        // upgrade that cannot rise must therefore pay something else.
        const auto before = Possessions();
        world.Run(0.3s);
        EXPECT_TRUE(buysTheLastMeanwhile || !PrizeUnderThePointer(window).starts_with("Upgrade"));
        EXPECT_NE(Possessions(), before);
    }
}

TEST(SpinTheWheel, PaysOnceToOneWhoQuitsWhileItTurns)
{
    ScreenWorld world;
    world.Start();
    Wallet::SetRedDiamondsAmount(5);
    std::ranges::fill(world.Open<SpinTheWheelWindow>().rewards, SpinTheWheelWindow::RewardType::Tickets1);
    world.Click("SpinTheWheelWindow/Spin");
    World::Current().Quit();
    EXPECT_EQ(Wallet::TicketsAmount(), 2);
    // Time enough for the turn to have ended, had quitting not already settled it.
    world.Run(5s);
    EXPECT_EQ(Wallet::TicketsAmount(), 2);
}

TEST(SpinTheWheel, FillsARowThatPaysToOneWhoQuits)
{
    ScreenWorld world;
    MissionController::SetPlayerMissionsAttempts(1);
    world.Start();
    Wallet::SetRedDiamondsAmount(5);
    std::ranges::fill(world.Open<SpinTheWheelWindow>().rewards, SpinTheWheelWindow::RewardType::Upgrade1);
    world.Click("SpinTheWheelWindow/Spin");
    world.Press(Key::Escape);
    ASSERT_TRUE(world.Shows("Upgrades/Engine"));
    const int money = Wallet::MoneyAmount();
    World::Current().Quit();
    // The prize is an upgrade, not money, so the gain comes from what that upgrade completes in
    // the row.
    EXPECT_GT(Wallet::MoneyAmount(), money);
}

TEST(SpinTheWheel, GivesBackOnceWhatASpinHasCostThatTheGameWasKilledIn)
{
    KilledGame<ScreenWorld> game;
    game.Play([](ScreenWorld& world) {
        Wallet::SetRedDiamondsAmount(14);
        world.Open<SpinTheWheelWindow>();
        world.Click("SpinTheWheelWindow/Spin");
        EXPECT_EQ(Wallet::RedDiamondsAmount(), 9);
    });
    // The first start after the kill returns the price, 9 + 5 = 14. The second must find 14 again
    // and not 19.
    for (int i = 0; i < 2; i++)
        game.Play([](ScreenWorld&) { EXPECT_EQ(Wallet::RedDiamondsAmount(), 14); });
}
