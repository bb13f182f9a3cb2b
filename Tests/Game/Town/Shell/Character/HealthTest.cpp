/*
 * Checks what damage does to a body, from the blow itself through lying limp to getting up,
 * healing or staying dead. The tests spawn characters on simple ground, hurt them through Health
 * and let enough time run for the whole course. The state is read from Health, while heights and
 * places are read from the body and its joints, since limp joints can be far from where the body
 * stood. Cases that leave lasting marks get a world of their own.
 */
#include "Game/Town/Shell/Character/Health.h"
#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/People/PlayerAI.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Type = PlayerAI::BotTypeEnum;

TEST(Health, EachKindOfAttackHasItsConsequence)
{
    // isKnockedOver is read right after the blow, while the time after it shows whether he gets up
    // again. Being killed does not count as being knocked over: the same car gives {false, true}
    // at 30 and {true, false} at 500.
    struct Case {
        AttackType attack;
        float damage;
        bool isDead;
        bool isKnockedOver;
        Type becomes;
    };
    for (const auto& [attack, damage, isDead, isKnockedOver, becomes] :
        {Case{AttackType::Gun, 30, false, false, Type::Pedestrian},
            {AttackType::Gun, 100, true, false, Type::Pedestrian}, {AttackType::Car, 30, false, true, Type::Pedestrian},
            {AttackType::Car, 500, true, false, Type::Pedestrian}, {AttackType::MMA, 30, false, false, Type::Boxer},
            {AttackType::Rockets, 100, true, false, Type::Pedestrian}}) {
        GameWorld world("FlatGround");
        world.Spawn("Characters/Player", {5, 0, 0}).GetComponent<Health>()->UpdateHealth(100);
        SceneObject& body = world.Spawn("Characters/Pedestrian");
        auto& health = *body.GetComponent<Health>();
        world.RunFrames(5);
        health.TakeDamage(damage, attack, {}, true);
        EXPECT_EQ(health.isDeath, isDead) << int(attack);
        EXPECT_EQ(health.isKnockedOver, isKnockedOver) << int(attack);
        EXPECT_EQ(body.GetComponent<PlayerAI>()->botType, becomes) << int(attack);
        // The dead stay where they fell, the others stand up again.
        world.Run(12s);
        EXPECT_EQ(health.IsUnconscious(), isDead) << int(attack);
        // The hips may be 5 cm below the ground at most, so a body that sinks through it is
        // noticed.
        EXPECT_GT(body.Find("Hips")->Position().y, -0.05f) << int(attack);
    }
}

TEST(Health, ABlastThatTakesAllOfItKillsAlsoOneWhoIsPutAwayMeanwhile)
{
    for (const bool isPutAway : {false, true}) {
        GameWorld world("FlatGround");
        SceneObject& body = world.Spawn("Characters/Pedestrian");
        world.RunFrames(5);
        body.GetComponent<Health>()->TakeDamage(100, AttackType::CarExploded, {}, false);
        world.Run(1s);
        // If he is not put away, both calls leave him active and change nothing. Otherwise he is
        // switched off and on again one second after the blast, which must not make him forget
        // that he was killed.
        body.SetActive(!isPutAway);
        body.SetActive(true);
        world.Run(12s);
        EXPECT_TRUE(body.GetComponent<Health>()->isDeath) << isPutAway;
    }
}

TEST(Health, ReturnsAfterFiveQuietSeconds)
{
    GameWorld world("FlatGround");
    auto& health = *world.Spawn("Characters/Player").GetComponent<Health>();
    health.UpdateHealth(100);
    world.RunFrames(2);
    health.TakeDamage(10, AttackType::Gun, {}, false);
    // The rest lasts five seconds, so at 4.9 s nothing has come back yet. At 10 s five seconds of
    // healing at one point a second have made 95 of 90, and ten more end at the full 100 and not
    // above it.
    world.Run(4.9s);
    EXPECT_EQ(health.currentHealth, 90);
    world.Run(5.1s);
    EXPECT_NEAR(health.currentHealth, 95, 0.1f);
    world.Run(10s);
    EXPECT_EQ(health.currentHealth, 100);
}

TEST(Health, OfAWinnerIsSafeUntilHeHasHisPay)
{
    GameWorld world("FlatGround");
    auto& health = *world.Spawn("Characters/Player").GetComponent<Health>();
    SceneObject::Create("Missions").AddComponent<MissionController>();
    // An ASSERT, because without an accepted outcome there is no winner and the rest would test
    // something else.
    ASSERT_TRUE(MissionOutcome::Current().Tell(true));
    health.TakeDamage(1000, AttackType::MMA, {}, false);
    EXPECT_FALSE(health.isDeath);
    // The same blow is dealt again after the pay, so the pay alone makes the difference.
    MissionOutcome::Current().Pay(1, 0);
    health.TakeDamage(1000, AttackType::MMA, {}, false);
    EXPECT_TRUE(health.isDeath);
}

TEST(Health, LimpBodyLiesInOnePieceAndTripsNobody)
{
    GameWorld world("FlatGround");
    SceneObject& body = world.Spawn("Characters/Pedestrian");
    world.RunFrames(5);
    body.GetComponent<Health>()->NPCDie();
    world.Run(4s);
    for (const char* joint : {"Hips", "Hips/Spine/Chest/Head", "Hips/LeftThigh/LeftShin"})
        EXPECT_NEAR(body.Find(joint)->Position().y, 0.2f, 0.2f) << joint;
    // The shin keeps its offset from the thigh to within 2 cm, so the limbs have not been pulled
    // apart while falling.
    EXPECT_NEAR(body.Find("Hips/LeftThigh/LeftShin")->LocalPosition().y, -0.42f, 0.02f);

    // He is dropped from a metre above the hips and has to arrive at height 0. Had the body
    // carried him, he would stand higher.
    SceneObject& player = world.Spawn("Characters/Player", body.Find("Hips")->Position().Flat() + Vector3::Up());
    world.Run(1s);
    EXPECT_NEAR(player.Position().y, 0, 0.05f);
}

TEST(Health, WhoIsThrownIntoAFountainGetsUpBesideIt)
{
    GameWorld world("FlatGround");
    const Vector3 fountain{0, 0, 5};
    world.Spawn("Town/Fountain", fountain);
    SceneObject& body = world.Spawn("Characters/Boxer");
    auto& health = *body.GetComponent<Health>();
    world.RunFrames(5);
    health.TakeDamage(20, AttackType::Car, {}, true);
    health.SweepOffFeet({0, 0, 8});
    world.Run(2.5s);
    // Makes sure that he really lies within the fountain before the test asks how he gets out of
    // it.
    ASSERT_LT(Distance(body.Find("Hips")->Position().Flat(), fountain), 2.5f);
    world.Run(10s);
    EXPECT_FALSE(health.IsUnconscious());
    EXPECT_NEAR(body.Position().y, 0, 0.05f);
    // About 3.5 m from the middle is outside the 2.5 m in which he lay, and the height of 0 says
    // that he stands on the ground and not on the rim.
    EXPECT_NEAR(Distance(body.Position(), fountain), 3.5f, 0.6f);
}

TEST(Health, ThePlayerGetsUpWhereHeCanWalkAway)
{
    struct Case {
        const char* lies;
        Vector3 hips;
        Vector3 stands;
    };
    // Each case gives where the hips are put and where he should stand afterwards. Places that he
    // can stay on, such as the house at height 6 or the river bed at -2, are kept. From behind the
    // wall, from its top, from the gap and from the bank he is brought to open ground.
    for (const auto& [lies, hips, stands] : {Case{"in the open", {-5, 0.2f, -4}, {-5, 0, -4}},
             {"behind a wall", {0, 0.2f, 6.5f}, {0, 0, 4}}, {"on the wall", {3, 3.2f, 5.1f}, {3, 0, 4}},
             {"between shovel and cab", {8, 0.2f, 0}, {6.4f, 0, 0}}, {"on a house", {-8, 6.2f, 0}, {-8, 6, 0}},
             {"on the bank", {12, -0.9f, -11}, {12, 0, -9.6f}}, {"in the river", {0, -1.8f, -15}, {0, -2, -15}}}) {
        GameWorld world;
        const auto build = [](Vector3 middle, Vector3 size) -> SceneObject& {
            SceneObject& block = SceneObject::Create("Block");
            block.SetPosition(middle);
            block.AddComponent<Engine::BoxCollider>().SetSize(size);
            return block;
        };
        // The tops follow from middle plus half the height: ground 0, river bed -2, bank -1.1,
        // wall 3, house 6. The wall spans the whole width of the ground, so who lies behind it
        // cannot walk round.
        build({0, -0.5f, 0}, {40, 1, 20});
        build({0, -2.5f, -15}, {40, 1, 10});
        build({12, -1.6f, -11}, {6, 1, 2});
        build({0, 1.5f, 5}, {40, 3, 0.6f});
        build({-8, 3, 0}, {8, 6, 6});
        SceneObject& machine = SceneObject::Create("Machine");
        machine.SetPosition({8, 0, 0});
        machine.AddComponent<Engine::NavigationObstacle>().size = {2.4f, 2, 4};
        machine.AddComponent<Engine::NavigationMesh>();
        // The two blocks leave a gap of one metre between z = -0.5 and 0.5. That holds a lying
        // body, but the machine's obstacle covers it, so he has to come out at the side: the
        // blocks end at x = 6.8, and he is expected at 6.4.
        build({8, 1, 1.2f}, {2.4f, 2, 1.4f}).SetParent(&machine);
        build({8, 1, -1.2f}, {2.4f, 2, 1.4f}).SetParent(&machine);
        const SceneObject& player = world.Spawn("Characters/Player", {0, 0, -4});
        world.Run(1s);
        auto& health = *player.GetComponent<Health>();
        health.FallFromVehicle(VehicleType::Car, {});
        // The fall needs a few frames to make the body limp; only then are the hips put where the
        // case wants them.
        world.RunFrames(3);
        player.Find("Hips")->SetPosition(hips);
        world.Run(9s);
        EXPECT_FALSE(health.IsUnconscious()) << lies;
        const Vector3 place = player.Position();
        EXPECT_LT(Distance(place, stands), 0.8f) << lies << ": " << place.x << ", " << place.y << ", " << place.z;
    }
}

TEST(Health, HitBendsTheBodyForAMoment)
{
    GameWorld world("FlatGround");
    SceneObject& body = world.Spawn("Characters/Boxer");
    const SceneObject& head = *body.Find("Hips/Spine/Chest/Head");
    world.RunFrames(5);
    body.GetComponent<Health>()->TakeDamage(1, AttackType::Gun, {}, true);
    world.RunFrames(3);
    // Three frames after the hit the head is over 5 cm back, and half a second later it is upright
    // again. The single point of damage keeps him on his feet, so the bend comes from the hit and
    // not from a fall.
    EXPECT_LT(head.Position().z, -0.05f);
    world.Run(0.5s);
    EXPECT_NEAR(head.Position().z, 0, 0.04f);
}
