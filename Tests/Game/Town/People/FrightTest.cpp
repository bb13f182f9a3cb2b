/*
 * Checks how a frightened pedestrian behaves: hands up, running, choice of direction and calming
 * down. Tests frighten a PlayerAI through HasHandsUp, damage or FleeFrom, run the world, and read
 * position, agent speed or isfearful. A speed of 6 means running, 2 or less means calm again. The
 * last test covers the sensor that notes a player in its sphere.
 */
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Physics/Colliders/SphereCollider.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/People/PlayerAiSensor.h"
#include "Game/Town/Shell/Character/Health.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(Fright, HandsStayUpUntilSheMayRun)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    SceneObject& greta = *Engine::Scenes::FindObject("Greta");
    auto& brain = *greta.GetComponent<PlayerAI>();
    const SceneObject& hand = *greta.Find("Hips/Spine/Chest/LeftArm/LeftForearm/LeftHand");
    brain.HasHandsUp = true;
    world.RunFrames(2);
    const Vector3 place = greta.Position();
    world.Run(10s);
    EXPECT_LT(Distance(greta.Position(), place), 0.1f);
    EXPECT_GT(hand.Position().y, 1.5f);

    // Lowering the hands starts the fear: it still holds after 2.9 seconds and is over by 30.9.
    brain.EndHandsUp();
    world.Run(2.9s);
    EXPECT_LT(hand.Position().y, 1.4f);
    EXPECT_EQ(greta.GetComponent<NavigationAgent>()->speed, 6) << "She has passed a waypoint by now.";
    EXPECT_TRUE(brain.isfearful());
    world.Run(28s);
    EXPECT_FALSE(brain.isfearful());
}

TEST(Fright, WhoIsHurtRunsForHalfAMinute)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    SceneObject& greta = *Engine::Scenes::FindObject("Greta");
    const auto& agent = *greta.GetComponent<NavigationAgent>();
    greta.GetComponent<Health>()->TakeDamage(1, AttackType::Gun, {}, false);
    // Fourteen steps of 2 seconds cover the first 28; ten more bring the time to 38, when the run
    // must be over.
    for (int i = 0; i < 14; i++) {
        world.Run(2s);
        EXPECT_EQ(agent.speed, 6) << i;
    }
    world.Run(10s);
    EXPECT_LE(agent.speed, 2);
}

TEST(Fright, WhoHasJustPassedAWaypointDoesNotRunOnIntoTheDanger)
{
    GameWorld world("FlatGround");
    const auto addWaypoint = [](float z) {
        SceneObject& place = SceneObject::Create("Waypoint");
        place.SetPosition({0, 0, z});
        return Ref<AIWaypointSystem>(place.AddComponent<AIWaypointSystem>());
    };
    const auto ahead = addWaypoint(12), passed = addWaypoint(0), behind = addWaypoint(-20);
    ahead->nextWaypoints = {passed};
    // The danger is listed first among the ways on from the passed waypoint, so taking the first
    // entry would lead into it. From 1.2 to below -5 in 3 seconds needs a run the other way.
    passed->nextWaypoints = {ahead, behind};
    SceneObject& stroller = world.Spawn("Characters/Pedestrian", {0, 0, 1.2f});
    auto& brain = *stroller.GetComponent<PlayerAI>();
    brain.targetedWaypoint = ahead;
    world.RunFrames(2);
    brain.FleeFrom(ahead->Object().Position());
    world.Run(3s);
    EXPECT_LT(stroller.Position().z, -5);
}

TEST(Fright, SensorNotesThePlayerButNoBot)
{
    GameWorld world("FlatGround");
    SceneObject& bot = world.Spawn("Characters/Pedestrian");
    // Both pedestrians stand inside the radius of 3, as the player will at a distance of 2, so it
    // is not distance that keeps the bots out.
    world.Spawn("Characters/Pedestrian", {1, 0, 0});
    world.RunFrames(2);
    SceneObject& around = SceneObject::Create("Around");
    auto& sphere = around.AddComponent<Engine::SphereCollider>();
    sphere.SetTrigger(true);
    sphere.SetRadius(3);
    auto& sensor = around.AddComponent<PlayerAiSensor>();
    sensor.playerAi = bot.GetComponent<PlayerAI>();
    world.RunFrames(5);
    EXPECT_FALSE(sensor.currentPlayer);
    SceneObject& player = world.Spawn("Characters/Player", {0, 0, 2});
    world.RunFrames(5);
    EXPECT_EQ(sensor.currentPlayer, &player);
}
