/*
 * Follows achievements from the counted event to the claimed reward. Progress is kept in the
 * preferences and checked there; reaching a target raises a notification and a dot, and claiming
 * pays red diamonds and starts the next step from zero. The later tests cause the events in the
 * game itself, by walking, shooting and wrecking cars, to see which of them count.
 */
#include "Game/Base/Economy/Achievements/Achievements.h"

#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/Achievements/AchievementParameters.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Front/Screens/Achievements/AchievementsWindow.h"
#include "Game/Front/Screens/Achievements/NotificationsWindow.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

float Count(const std::string& key)
{
    return Preferences::GetFloat("CurrentValue" + key);
}

} // namespace

TEST(Achievements, ClimbTheirLadderAndRepeatItsLastStep)
{
    GameWorld world;
    world.Spawn("Shell/Economy");
    struct Tier {
        float target;
        int diamonds;
    };
    // Five steps lead up to a target of 60, which then repeats. The reward still grows by one each
    // time until it stays at 7.
    for (const auto [target, diamonds] : {Tier{1, 1}, {5, 2}, {15, 3}, {30, 4}, {60, 5}, {60, 6}, {60, 7}, {60, 7}}) {
        Wallet::SetRedDiamondsAmount(0);
        // One short of the target must not complete it. Every claim has to reset the count: if the
        // surplus 1 of the first round were kept, 1 + 4 would already reach the 5 of the second.
        EXPECT_FALSE(Achievements::IncreaseAchievement("thief", target - 1));
        EXPECT_TRUE(Achievements::IncreaseAchievement("thief", 1));
        // A target that is already reached is not announced again while it waits to be claimed.
        EXPECT_FALSE(Achievements::IncreaseAchievement("thief", 1));
        Achievements::ClaimAchievement("thief");
        EXPECT_EQ(Wallet::RedDiamondsAmount(), diamonds);
    }
    EXPECT_FALSE(Achievements::IncreaseAchievement("unknown", 100));
    Achievements::Instance->blockAchievements = true;
    EXPECT_FALSE(Achievements::IncreaseAchievement("thief", 100));
    // Neither a blocked achievement nor an unknown one may leave progress behind, and the last
    // claim put the count back to 0.
    EXPECT_EQ(Count("thief") + Count("unknown"), 0);
}

TEST(Achievements, AreAnnouncedAndClaimedByAClick)
{
    ScreenWorld world;
    world.Start();
    const SceneObject& dot = world.Find("GameplayWindow/Achievements/Dot");
    Achievements::IncreaseAchievement("thief", 1);
    world.Run(3s);
    Achievements::IncreaseAchievement("playa", 300);
    world.Run(3s);
    EXPECT_TRUE(world.Shows("NotificationsWindow/Toast"));
    // Playing time is counted in seconds and shown in minutes: 300 / 60 = 5.
    EXPECT_EQ(world.TextOf("NotificationsWindow/Detail"), "Minutes played: 5");
    EXPECT_TRUE(dot.IsActive());
    world.Run(2.5s);
    EXPECT_TRUE(world.Window<NotificationsWindow>().IsHidden());

    world.Open<AchievementsWindow>();
    // Opening the window is enough to end the call for attention, even with rewards still
    // unclaimed.
    EXPECT_FALSE(Achievements::ShowAttentionIcons());
    EXPECT_FALSE(world.Shows("AchievementsWindow/walker/Claim"));
    world.Click("AchievementsWindow/playa/Claim");
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 1);
    EXPECT_FALSE(world.Shows("AchievementsWindow/playa/Claim"));
    // 119 seconds are just short of two minutes, and the progress shows only whole ones, hence 1
    // of 15.
    Achievements::IncreaseAchievement("playa", 119);
    world.Run(0.3s);
    EXPECT_EQ(world.TextOf("AchievementsWindow/playa/Progress"), "1/15");
}

TEST(Achievements, CountWalkingButNoTeleport)
{
    ScreenWorld world;
    world.Start();
    const SceneObject& body = Player::Instance->Object();
    Player::Instance->Teleport(body.Position() + Vector3{10, 0, 0});
    world.Run(0.5s);
    // Measured after the teleport. Had its 10 units been counted as walking, the count would be
    // far more than 1 off the distance walked from here.
    const Vector3 start = body.Position();
    const float played = Count("playa");
    Input::Press(Key::W);
    world.Run(2s);
    EXPECT_GT(Count("walker"), 3);
    EXPECT_NEAR(Count("walker"), Distance(start, body.Position()), 1);
    EXPECT_NEAR(Count("playa") - played, 2, 0.05);
}

TEST(Achievements, CountOnlyThePlayersOwnGunKillsAndWrecks)
{
    // The same gun kill counts under a different key in each title, and the key of the other title
    // must stay at 0.
    for (const auto& [title, key] : {std::pair{"Brevantor", "marksman"}, {"Farrowind", "brutality"}}) {
        ScreenWorld world(title);
        world.Start();
        const auto hit = [&](float damage, AttackType type, bool fromPlayer) {
            SceneObject& bot = world.Spawn("Characters/Pedestrians/Felix", {20, 0, 20});
            world.RunFrames(2);
            bot.GetComponent<Health>()->TakeDamage(damage, type, {}, fromPlayer);
        };
        // Only the first of these is a gun kill by the player: the second is someone else's and
        // the third uses no gun. The car hit counts for carmageddon although it does a damage of
        // just 1.
        hit(1000, AttackType::Gun, true);
        hit(1000, AttackType::Gun, false);
        hit(1000, AttackType::MMA, true);
        hit(1, AttackType::Car, true);
        // Two wrecks, of which only the player's own may count for destructor.
        for (const bool fromPlayer : {true, false}) {
            SceneObject& car = world.Spawn("Vehicles/Cars/Hatchback", {-20, 0, fromPlayer ? 20.0f : -20.0f});
            car.GetComponent<VehicleHealth>()->TakeDamage(100000, fromPlayer, false);
        }
        EXPECT_EQ(Count(key), 1) << title;
        EXPECT_EQ(Count("marksman") + Count("brutality"), 1);
        EXPECT_EQ(Count("carmageddon"), 1);
        EXPECT_EQ(Count("destructor"), 1);
    }
}
