/*
 * Steers a player over flat ground through GameInput and judges him by his position and heading.
 * The first test holds the stick for 50 frames, which count as one second, so the sums compare
 * directly with metres and degrees per second. The second drops him from above onto other objects
 * and looks where he comes to rest.
 */
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(ThirdPersonController, StickSetsSpeedAndTurn)
{
    struct Case {
        Vector2 stick;
        float metresPerSecond;
        float degreesPerSecond;
    };
    // Half a stick gives half of 5.335, but 0.9 already gives all of it; at {1, 0.1} he turns on
    // the spot.
    for (const auto& [stick, speed, turn] : {Case{{0, 1}, 5.335f, 0}, {{0, 0.5f}, 2.6675f, 0}, {{0, 0.9f}, 5.335f, 0},
             {{1, 0.1f}, 0, 114.6f}, {{0.9f, 0.4f}, 0.73f, 103}, {{0, -1}, -3, 0}, {{0.95f, -0.32f}, 0, 87}}) {
        GameWorld world("FlatGround");
        SceneObject& player = world.Spawn("Characters/Player");
        world.RunFrames(5);
        GameInput::Ins->ChangelMoveInput(stick);
        const Vector3 start = player.Position();
        const float heading = player.EulerAngles().y;
        float way = 0;
        Vector3 last = start;
        for (int i = 0; i < 50; i++) {
            world.RunFrames(1);
            // The step is measured along the way he faces at that moment, since he turns as he
            // walks; a step backwards counts as negative.
            way += Dot((player.Position() - last).Flat(), player.Forward());
            last = player.Position();
        }
        EXPECT_NEAR(way, speed, 0.05f) << stick.x << ", " << stick.y;
        EXPECT_NEAR(Engine::DeltaAngle(heading, player.EulerAngles().y), turn, 2) << stick.x << ", " << stick.y;
        EXPECT_NEAR(player.Position().y, 0, 0.05f);
    }
}

TEST(ThirdPersonController, StandsOnRoofsAndOnRubble)
{
    for (const char* thing : {"Vehicles/Cars/Van", "Vehicles/Machines/Tipper", "Sites/Shed"}) {
        GameWorld world("FlatGround");
        SceneObject& below = world.Spawn(thing);
        if (auto* site = below.GetComponent<DemolitionBuilding>())
            site->EnableDemolition();
        const SceneObject& player = world.Spawn("Characters/Player", {0, 5, 0});
        world.Run(2s);
        // The ground lies at 0, so a height above 1 means that he neither slid off nor fell
        // through.
        EXPECT_GT(player.Position().y, 1) << thing;
        EXPECT_TRUE(player.GetComponent<ThirdPersonController>()->Grounded) << thing;
    }
}
