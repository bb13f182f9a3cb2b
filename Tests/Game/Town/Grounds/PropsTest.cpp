/*
 * Runs vehicles and the player into the things that stand about in town and looks at where both
 * end up. Most tests put the thing some metres ahead on +z, drive or walk towards it and compare
 * positions and speeds afterwards. A new world is made for each pair or thing in the loops, so
 * nothing that was knocked over lies in the way of the next. The last test uses the real town, for
 * what happens when the player comes near.
 */
#include "Engine/Objects/Scene.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Renderer.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Vehicles/MovingParts/BlendShapes.h"
#include "ScreenWorld.h"
#include "Town/Vehicles/Machines/MachineYard.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(Props, GiveWayToVehiclesWithoutStoppingThem)
{
    for (const char* vehicle : {"Vehicles/Cars/Hatchback", "Vehicles/Machines/Tipper"}) {
        for (const char* name : {"Town/Yard/Cone", "Town/Yard/Drum", "Town/Street/Bin", "Props/CrateStack"}) {
            SCOPED_TRACE(std::string(vehicle) + " into " + name);
            ScreenWorld world;
            world.Start();
            SceneObject& prop = world.Spawn(name, {20, 0, 8});
            const RigidBody& hit = *prop.GetComponentInChildren<RigidBody>();
            auto& body = *world.Spawn(vehicle, {20, 0, 0}).GetComponent<RigidBody>();
            world.Run(1s);
            // Until it is touched the prop is kinematic and stays where it was put. Checking this
            // first shows that the later movement came from the hit.
            ASSERT_TRUE(hit.IsKinematic());

            // The speed is renewed in each frame only up to z = 3, before the prop at 8. From
            // there the vehicle rolls on by itself, so what is measured afterwards is what the
            // collision has left of its 14.
            while (body.Object().Position().z < 3) {
                body.SetVelocity({0, 0, 14});
                world.RunFrames(1);
            }
            world.Run(0.4s);
            EXPECT_GT(body.Velocity().z, 6);
            EXPECT_GT(Distance(hit.Object().Position(), {20, 0, 8}), 1);
        }
    }
}

TEST(Props, LetHimWalkAsFarAsTheyLookFree)
{
    // The bounds are for how far along z he gets in four seconds. The thing stands at 8, so he has
    // to pass the billboard, but must stop about four metres before the middle of the windmill.
    struct Case {
        const char* name;
        float from;
        float to;
    };
    for (const auto [name, from, to] : {Case{"Town/Street/Billboard", 15, 25}, {"Town/Country/Windmill", 4, 4.4f}}) {
        ScreenWorld world;
        world.Start();
        world.Spawn(name, {20, 0, 8});
        Player::Instance->SetPositionAndRotation({20, 0, 0}, {});
        world.RunFrames(5);
        Input::Press(Key::W);
        world.Run(4s);
        Input::Release(Key::W);
        const float way = Player::Instance->Object().Position().z;
        EXPECT_GT(way, from) << name;
        EXPECT_LT(way, to) << name;
    }
}

TEST(LongProps, ADrumReturnsOnceThePlayerIsFarAway)
{
    ScreenWorld world;
    world.Start();
    const Vector3 place{20, 0, 0};
    SceneObject& drum = world.Spawn("Town/Yard/Drum", place);
    Player::Instance->Teleport({20, 0, -3});
    Input::Press(Key::W);
    world.Run(1.5s);
    Input::Release(Key::W);
    ASSERT_GT(Distance(drum.Position(), place), 0.2f);

    // Time alone must not bring the drum back while the player is near, so more than three minutes
    // pass with him beside it.
    world.Run(190s);
    EXPECT_GT(Distance(drum.Position(), place), 0.2f);
    // He is sent 100 metres away, with the wall spawned below him there.
    world.Spawn("Props/CoverWall", {-80, -2, 0});
    Player::Instance->Teleport({-80, 2, 0});
    world.Run(4s);
    EXPECT_LT(Distance(drum.Position(), place), 0.01f);
}

TEST(KnockablePost, StopsNoMachine)
{
    for (const auto& [machine, post] :
        {std::pair{"SkidSteer", "Barrier"}, {"Crawler", "Planks"}, {"Crawler", "Floodlight"}}) {
        SCOPED_TRACE(post);
        MachineYard yard;
        yard.Spawn(std::string("Town/Yard/") + post, {0, 0, 7});
        const VehicleDriver& driver = yard.Board(machine);
        yard.Hold({Key::W}, 5s);
        // The post stands at 7, so the machine has to get at least five metres past it within the
        // five seconds.
        EXPECT_GT(driver.Object().Position().z, 12);
    }
}

TEST(KnockablePost, LiesStillSoonAfterItsFall)
{
    for (const char* post : {"Town/Street/Lamp", "Town/Yard/Floodlight"}) {
        SCOPED_TRACE(post);
        ScreenWorld world;
        world.Start();
        const SceneObject& fallen = world.Spawn(post, {20, 0, 8});
        // The car comes half a metre off the middle of the post, so the blow is not a straight
        // one.
        SceneObject& car = world.Spawn("Vehicles/Cars/Hatchback", {20.5f, 0, 0});
        while (car.Position().z < 8) {
            car.GetComponent<RigidBody>()->SetVelocity({0, 0, 14});
            world.RunFrames(1);
        }
        world.Run(8s);
        // The body is asked for only now, after the fall, and its absence ends the test before it
        // is used.
        const auto* body = fallen.GetComponent<RigidBody>();
        ASSERT_TRUE(body);
        EXPECT_LT(body->AngularVelocity().Length(), 0.1f);
        EXPECT_LT(body->Velocity().Length(), 0.05f);
    }
}

TEST(LongProps, TheTownsBannerUnrollsAndItsGateSaves)
{
    ScreenWorld world("Brevantor", "Town");
    world.Start();
    const auto& cloth = *Scenes::FindObject("Ground/Yard/Yard Banner/Cloth")->GetComponent<SkinnedMeshRenderer>();
    world.Run(2s);
    // The cloth must still be rolled up while the player is elsewhere, or the full weight below
    // would prove nothing.
    EXPECT_EQ(BlendShapes::Weight(cloth, 0), 0);
    Player::Instance->Teleport({129, 0, -1});
    world.Run(2s);
    EXPECT_EQ(BlendShapes::Weight(cloth, 0), BlendShapes::Full);

    // Standing at the gate for a second has to save the place. He is then moved away, so that only
    // loading the save can bring him back to x = 178.5.
    Player::Instance->Teleport({178.5f, 0, 4});
    world.Run(1s);
    Player::Instance->Teleport({104, 0, -2});
    world.Run(1s);
    MissionController::Ins->OnStartTryLoadMissionSave();
    EXPECT_NEAR(Player::Instance->Object().Position().x, 178.5f, 0.1f);
}
