/*
 * Checks the parts that move on vehicles and props: blade, digging arm, wheels, tracks and
 * morphing meshes. The tests raise hit events, move objects or press keys, let simulated time pass
 * and then compare positions, angles, texture offsets or shape weights with the expected motion.
 * The timing is part of what is tested, so the lengths of the runs belong to the expected values.
 * One test also relies on state that outlives a destroyed object.
 */
#include "../Machines/MachineYard.h"

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Render/Renderer.h"
#include "Game/Town/Vehicles/MovingParts/BlendShapes.h"
#include "Game/Town/Vehicles/MovingParts/FakeWheel2.h"
#include "Game/Town/Vehicles/MovingParts/FakeWheel3.h"
#include "Game/Town/Vehicles/MovingParts/SkinnedMeshController.h"
#include "Game/Town/Vehicles/Tools/DemolitionVehicleController.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(MovingParts, SteadyHitsLiftTheBladeEveryFiveSeconds)
{
    MachineYard yard;
    const VehicleDriver& crawler = yard.Park("Crawler");
    const SceneObject& arms = *crawler.Object().Find("Arms");
    std::vector<double> lifts;
    bool wasUp = false;
    // 180 steps of 0.1 seconds make 18 seconds of steady hits. With lifts five seconds apart,
    // exactly three fit only if the first comes between about 3 and 8 seconds in.
    for (int tenth = 0; tenth < 180; tenth++) {
        crawler.demolitionVehicleController->OnHitDestructiblePartEvent.Raise();
        yard.Run(0.1s);
        // For a forward vector of length one, 0.15 is a tilt of nearly 9 degrees, so small tremors
        // do not count as a lift.
        const bool isUp = arms.Forward().y > 0.15f;
        // The exchange stores the new state and returns the old one, so only the change from down
        // to up is recorded. It must stay on the left of the &&: behind isUp it would be skipped
        // while the blade is down, wasUp would remain true and later lifts would be missed.
        if (!std::exchange(wasUp, isUp) && isUp)
            lifts.push_back(Clock::Time());
    }
    ASSERT_EQ(lifts.size(), 3u);
    EXPECT_NEAR(lifts[2] - lifts[1], 5, 0.2);
    yard.Run(4s);
    EXPECT_NEAR(arms.Forward().y, 0, 0.01f);
}

TEST(MovingParts, TheExcavatorDigsUntilThreeSecondsAfterTheLastHit)
{
    MachineYard yard;
    const VehicleDriver& excavator = yard.Park("Excavator");
    const auto& arm = *excavator.Object().Find("Arm")->GetComponent<ClipPlayer>();
    const SceneObject& bucket = *arm.Object().Find("Boom/Stick/Bucket");
    const float rest = bucket.Position().y;
    excavator.demolitionVehicleController->OnHitDestructiblePartEvent.Raise();
    yard.Run(0.6s);
    EXPECT_GT(bucket.Position().y, rest + 1);
    // This hit comes 0.6 seconds after the first, and the 3.1 seconds below count from it. By then
    // the clip must have stopped and the bucket must be back at its resting height.
    excavator.demolitionVehicleController->OnHitDestructiblePartEvent.Raise();
    yard.Run(3.1s);
    EXPECT_FALSE(arm.IsPlaying());
    EXPECT_NEAR(bucket.Position().y, rest, 0.05f);
}

TEST(MovingParts, WheelsTurnByTheWay)
{
    struct Case {
        Vector3 way;
        float anyWay; // Degrees.
        float alongNose;
    };
    // 57.3 degrees is one radian, so 0.33 of way rolls the second wheel like one of radius 0.33.
    // 37.8 degrees is 0.66 radians, which fits a radius of 0.5. The first turns forwards even when
    // the cart goes backwards or sideways, the other follows only the way along its nose, with its
    // sign. Rising turns neither.
    for (const auto& [way, anyWay, alongNose] : {Case{{0, 0, 0.33f}, 57.3f, 37.8f}, {{0, 0, -0.33f}, 57.3f, -37.8f},
             {{0.33f, 0, 0}, 57.3f, 0}, {{0, 1, 0}, 0, 0}}) {
        GameWorld world;
        SceneObject& cart = SceneObject::Create("Cart");
        cart.SetPosition({5, 0, 5});
        const SceneObject& second = SceneObject::Create("Wheel", &cart).AddComponent<FakeWheel2>().Object();
        const SceneObject& third = SceneObject::Create("Wheel", &cart).AddComponent<FakeWheel3>().Object();
        // The wheels get a frame at the starting place before the cart moves. As the cart stands
        // away from the origin, a wheel that measured its way from there would turn too far.
        world.RunFrames(1);
        cart.SetPosition(cart.Position() + way);
        world.RunFrames(2);
        // DeltaAngle gives a signed angle, so a backward turn reads as -37.8 and not as 322.2.
        EXPECT_NEAR(DeltaAngle(0, second.LocalEulerAngles().x), anyWay, 0.1f);
        EXPECT_NEAR(DeltaAngle(0, third.LocalEulerAngles().x), alongNose, 0.1f);
    }
}

TEST(MovingParts, TracksRunWithTheVehicleAndAgainstEachOtherInATurn)
{
    MachineYard yard;
    const VehicleDriver& crawler = yard.Board("Crawler");
    const auto offsetOf = [&](const char* track) {
        return crawler.Object().Find(track)->GetComponent<MeshRenderer>()->materials[2]->TextureOffset("_MainTex").y;
    };
    // Measures the track's way in one frame, with 0.4 metres to one repeat of the texture. Going
    // through degrees lets DeltaAngle handle the wrap: from 0.01 to 0.99 counts as 0.02 of a
    // repeat forwards, or 0.008 metres. This holds while a track moves less than half a repeat,
    // 0.2 metres, in a frame.
    const auto metresInAFrame = [&](const char* track) {
        const float before = offsetOf(track);
        yard.RunFrames(1);
        return DeltaAngle(offsetOf(track) * 360, before * 360) / 360 * 0.4f;
    };
    Input::Press(Key::D);
    yard.Run(1s);
    EXPECT_GT(metresInAFrame("LeftTrack"), 0.01f);
    EXPECT_LT(metresInAFrame("RightTrack"), -0.01f);
    Input::Release(Key::D);
    Input::Press(Key::W);
    yard.Run(3s);
    // Dividing by 3.6 turns km/h into metres a second, and 0.02 is the length of a frame: 18 km/h
    // would be 5 metres a second, or 0.1 metres a frame.
    EXPECT_NEAR(metresInAFrame("RightTrack"), crawler.CurrentSpeed() / 3.6f * 0.02f, 0.005f);

    const SceneObject& sprocket = *crawler.Object().Find("LeftTrack/RearSprocket");
    // W stays pressed in both passes. The first measures the driven vehicle, then G lets the
    // player out, so in the second the sprocket must hardly turn in spite of the key.
    for (const bool isDriven : {true, false}) {
        const Quaternion before = sprocket.LocalRotation();
        yard.RunFrames(2);
        EXPECT_EQ(Angle(before, sprocket.LocalRotation()) > 5, isDriven);
        yard.Hold({Key::G}, 0.1s);
    }
}

TEST(MovingParts, AMorphThatWasBegunRunsAgainAtTheNextStart)
{
    GameWorld world;
    const auto makeBanner = []() -> SkinnedMeshController& {
        SceneObject& object = SceneObject::Create("Banner");
        auto& banner = object.AddComponent<SkinnedMeshController>();
        banner.skinnedMeshRenderer = object.AddComponent<SkinnedMeshRenderer>();
        banner.skinnedMeshRenderer->mesh = Resources::Load<Mesh>("Meshes/Tests/SinkingBox");
        return banner;
    };
    // Without a call to play, this first banner must not complete anything. It is then started and
    // destroyed halfway, at a weight of about 50.
    SkinnedMeshController& first = makeBanner();
    world.Run(1s);
    EXPECT_FALSE(first.AnimationCompleted());
    first.PlayDefaultAnimation();
    world.Run(1.7s);
    EXPECT_NEAR(BlendShapes::Weight(*first.skinnedMeshRenderer, 0), 50, 2);
    DestroyNow(&first.Object());

    // A new object that is never told to play must still run the morph to its end, so the fact
    // that it was begun has to be kept outside the component. 3.4 seconds is twice the time that
    // took the first banner to half.
    SkinnedMeshController& second = makeBanner();
    int completions = 0;
    const Subscription counting = second.OnCompletedEvent.Subscribe([&] { completions++; });
    world.Run(3.4s);
    // The stored weights run from 0 to 1, while BlendShapes::Weight reads them from 0 to 100. The
    // comparison is exact, so the morph must end on the full weight and not just near it.
    EXPECT_EQ(second.skinnedMeshRenderer->blendShapeWeights, std::vector<float>{1});
    EXPECT_EQ(completions, 1);
}

TEST(MovingParts, ASceneGivesAMorphItsThreeValuesAsOneText)
{
    GameWorld world;
    SceneObject& object = SceneObject::Create("Banner");
    auto& renderer = object.AddComponent<SkinnedMeshRenderer>();
    renderer.mesh = Resources::Load<Mesh>("Meshes/Tests/SinkingBox");
    object.AddComponent<SkinnedMeshController>().skinnedMeshRenderer = renderer;

    world.ExpectProblem("needs an index, a weight and a duration");
    // The first text lacks a duration and must cause the problem announced above. The second is
    // complete, and must still work after the failed call; its weight is caught on the way to 60.
    for (const char* values : {"0 100", "0 60 2"})
        Engine::SceneCall{.target = object, .operation = "AnimateSkinBlendShape", .text = values}.Run({});
    world.Run(1.2s);
    EXPECT_NEAR(BlendShapes::Weight(renderer, 0), 30, 2);
}
