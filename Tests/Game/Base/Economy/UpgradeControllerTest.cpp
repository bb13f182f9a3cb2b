/*
 * Checks the prices, rewards and levels of the upgrades on an economy spawned into a fresh world
 * for each test. Levels are raised by steps, and costs and rewards are then read from the same
 * controller.
 */
#include "Game/Base/Economy/UpgradeController.h"

#include "GameWorld.h"

#include <gtest/gtest.h>

namespace {

// Cost 40 + 10 a level, reward 100 + 15 a level.
class Upgrades : public testing::Test {
protected:
    GameWorld world;
    // Declared after the world, since members are made in this order and the spawning needs it.
    UpgradeController& upgrades = *world.Spawn("Shell/Economy").GetComponent<UpgradeController>();
};

} // namespace

TEST_F(Upgrades, HalvesOfAPriceGoToTheEvenStep)
{
    struct Case {
        const char* name;
        float curve;
        float price;
    };
    // The engine is priced in fives: 37.5 is 7.5 steps and goes to 8, which is 40, while 32.5 is
    // 6.5 steps and goes to 6, which is 30. Turbo goes in tens, so 125 becomes 120 and 135 becomes
    // 140.
    for (const auto [name, curve, price] : {Case{"engine", 37, 35}, {"engine", 37.5f, 40}, {"engine", 32.5f, 30},
             {"turbo", 125, 120}, {"turbo", 135, 140}}) {
        // A curve with a single key gives the same cost at every level.
        upgrades.upgradeCostCurve = Curve{{{0, curve, 0, 0}}};
        EXPECT_EQ(upgrades.GetCost(name), price) << name << " " << curve;
    }
}

TEST_F(Upgrades, RewardsFollowTheFirstThreeAndTurboTheAverageOfAll)
{
    // Levels 3, 0 and 0 average 1 over the first three, so the reward is 100 + 15 = 115. The 9 at
    // index 4 does not touch it.
    upgrades.IncreaseUpgrade(0, 3);
    upgrades.IncreaseUpgrade(4, 9);
    EXPECT_EQ(upgrades.GetDefaultReward(), 115);
    EXPECT_FLOAT_EQ(upgrades.GetMissionReward(), 241.5f);
    EXPECT_EQ(upgrades.GetCost("turbo"), 60);
    EXPECT_EQ(upgrades.GetCost("engine", 4, 3), 0);
    EXPECT_EQ(upgrades.GetCost("turbo", 4, 5), 340);
    EXPECT_NEAR(UpgradeController::healthValue(), 118, 0.01f);
}

TEST_F(Upgrades, LevelsStayInTheirRangeAndAnUnknownNameAnswersZero)
{
    // The steps add up: 0 + 199, then 204 held at 200, then the largest int without an overflow,
    // then 200 - 203 held at 0.
    for (const auto [step, level] : {std::pair{199, 199}, {5, 200}, {2147483647, 200}, {-203, 0}}) {
        upgrades.IncreaseUpgrade(1, step);
        EXPECT_EQ(upgrades.GetUpgradeLevel("loadout"), level);
    }
    world.ExpectProblem("wings");
    EXPECT_EQ(upgrades.GetCost("wings"), 0);
}
