/*
 * Plays clips through a ClipPlayer, and aims an arm with an AimRig, then compares joints with
 * positions and angles worked out from the elapsed time. PlayerOf spawns a body with its clip
 * already running, and the tests go on in frames of 0.02 s. They cover looping, running backwards,
 * stopping, completion and events, and an arm whose target is in or out of reach.
 */
#include "Engine/Animation/AimRig.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Joints.h"
#include "Engine/Names.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using Engine::AnimationClip;
using Engine::ClipPlayer;
using Engine::FindJoint;

namespace {

// The clip has to be in the list before Play. No frame has run on return, so a caller can still
// set the speed before the clip moves.
SceneObject& PlayerOf(TestWorld& world, const char* body, const char* clip)
{
    SceneObject& object = world.Spawn(body);
    ClipPlayer& player = object.AddComponent<ClipPlayer>();
    player.clips.emplace_back(Engine::Resources::Load<AnimationClip>(clip));
    player.Play();
    return object;
}

struct Listener : Component {
    int calls = 0;
    void Tell(std::string) { calls++; }
};

void ExpectNear(Vector3 actual, Vector3 expected, float tolerance)
{
    EXPECT_LT(Distance(actual, expected), tolerance) << actual.x << ", " << actual.y << ", " << actual.z << " is not "
                                                     << expected.x << ", " << expected.y << ", " << expected.z;
}

} // namespace

// The foot goes back at 1 m/s, as a planted foot does under a walking body. After 15 frames, or
// 0.3 s, it is at z = 0 and its angle is -20 + 25 = 5 degrees.
TEST(AnimationClip, FeetStayWhereTheyArePlaced)
{
    TestWorld world;
    SceneObject& body = PlayerOf(world, "Characters/Joints", "Animations/Samples/Step");
    SceneObject& left = *FindJoint(body, "LeftFoot");
    SceneObject& right = *FindJoint(body, "RightFoot");
    for (int frame = 1; frame <= 30; frame++) {
        world.RunFrames(1);
        const float time = static_cast<float>(frame) * 0.02f;
        ExpectNear(left.Position(), {-0.1f, 0.08f, 0.3f - time}, 0.002f);
        EXPECT_NEAR(Engine::DeltaAngle(0, left.EulerAngles().x), -20 + 50 * time / 0.6f, 0.2f);
        EXPECT_GT(FindJoint(body, "LeftShin")->Position().z, left.Position().z - 0.42f); // The knee bends forwards.
        // From here the right foot is down as well: at 0.5 s it is at z = 0.3, where the left one
        // began.
        if (time > 0.5f)
            ExpectNear(right.Position(), {0.1f, 0.08f, 0.8f - time}, 0.002f);
    }
    // 30 and 20 frames make the 1 s of the clip, so it has started over.
    world.RunFrames(20); // At the beginning again.
    ExpectNear(left.Position(), {-0.1f, 0.08f, 0.3f}, 0.002f);
    world.RunFrames(25);
    // Local angles are given from 0 to 360: the 350 and 357 below are turns of -10 and -3 degrees.
    const Vector3 chest = FindJoint(body, "Chest")->LocalEulerAngles();
    EXPECT_NEAR(chest.x, 5, 0.1f);
    EXPECT_NEAR(chest.y, 350, 0.1f);
    EXPECT_NEAR(chest.z, 357, 0.1f);
    // The template served as the model and is unharmed.
    EXPECT_EQ(FindJoint(world.Spawn("Characters/Joints"), "LeftShin")->LocalRotation(), Quaternion());
    EXPECT_TRUE(world.log.empty());
}

TEST(ClipPlayer, RunsBothWaysAndStops)
{
    TestWorld world;
    SceneObject& object = PlayerOf(world, "Samples/Puppet", "Animations/Samples/Bucket");
    // Both would move the same joint, so the animator has to be off.
    object.GetComponent<Engine::Component>()->SetEnabled(false); // The animator.
    ClipPlayer& player = *object.GetComponent<ClipPlayer>();
    const auto lean = [&] { return object.Find("Pole")->LocalEulerAngles().x; };

    world.RunFrames(25);
    EXPECT_NEAR(lean(), 20, 0.1f);
    // The clip leans 40 degrees in 1 s. Half a second forwards gives 20; half a second back at
    // half speed takes off 10.
    player.speed = -0.5f;
    world.RunFrames(25);
    EXPECT_NEAR(lean(), 10, 0.1f);
    player.Stop();
    world.RunFrames(25);
    EXPECT_NEAR(lean(), 10, 0.1f);
    EXPECT_FALSE(player.IsPlaying());

    int completed = 0;
    const Subscription subscription = player.onCompleted.Subscribe([&] { completed++; });
    player.speed = 2;
    EXPECT_TRUE(player.Play("Bucket"));
    // At double speed the clip lasts 25 frames, so it still runs after 24 and has ended after 27.
    // Had Play gone on from where Stop left it, it would be over by now.
    world.RunFrames(24);
    EXPECT_TRUE(player.IsPlaying());
    world.RunFrames(3);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(completed, 1);
    EXPECT_NEAR(lean(), 40, 0.1f);
    // A name that is not in the list starts nothing.
    EXPECT_FALSE(player.Play("Spoon"));
}

TEST(ClipPlayer, ASpeedThatIsNoNumberLeavesThePose)
{
    TestWorld world;
    SceneObject& body = PlayerOf(world, "Characters/Joints", "Animations/Walk");
    world.RunFrames(5);
    const Vector3 foot = FindJoint(body, "LeftFoot")->Position();
    // Comparisons with NaN are false, so it slips through limits easily, and a time computed from
    // it would spoil each joint.
    body.GetComponent<ClipPlayer>()->speed = std::nanf("");
    world.RunFrames(5);
    ExpectNear(FindJoint(body, "LeftFoot")->Position(), foot, 0.001f);
}

TEST(ClipPlayer, CallsOnlyForwards)
{
    TestWorld world;
    Engine::Types::Registry().Add<Listener>("Listener").Operation("Tell", &Listener::Tell);
    SceneObject& object = PlayerOf(world, "Samples/Puppet", "Animations/Samples/Blow");
    auto& listener = object.AddComponent<Listener>();
    ClipPlayer& player = *object.GetComponent<ClipPlayer>();
    // Backwards comes first and must add nothing, so the 2 counted afterwards belong to the
    // forward pass alone.
    for (const auto& [speed, calls] : {std::pair(-1.0f, 0), {1.0f, 2}}) {
        player.speed = speed;
        player.Play();
        world.RunFrames(25);
        EXPECT_FALSE(player.IsPlaying());
        EXPECT_EQ(listener.calls, calls);
    }
}

TEST(AimRig, BringsTheHandToItsTarget)
{
    TestWorld world;
    SceneObject& body = world.Spawn("Characters/Joints");
    SceneObject& grip = SceneObject::Create("Grip");
    grip.SetPose({0, 1.35f, 0.35f}, Quaternion::Euler(0, 90, 0));
    auto& rig = body.AddComponent<Engine::AimRig>();
    rig.hand = FindJoint(body, "LeftHand");
    rig.target = grip;
    world.RunFrames(1);
    ExpectNear(rig.hand->Position(), grip.Position(), 0.001f);
    EXPECT_LT(Angle(rig.hand->Rotation(), grip.Rotation()), 0.1f);

    grip.SetPosition({0, 1.4f, 5}); // Out of reach: the arm is straight.
    world.RunFrames(1);
    const Vector3 shoulder = FindJoint(body, "LeftArm")->Position();
    // 0.531 m is the length of the straight arm. The hand cannot reach 5 m ahead, so only its
    // distance and direction from the shoulder are checked.
    EXPECT_NEAR(Distance(rig.hand->Position(), shoulder), 0.531f, 0.002f);
    EXPECT_LT(Engine::Angle(rig.hand->Position() - shoulder, grip.Position() - shoulder), 0.5f);
}
