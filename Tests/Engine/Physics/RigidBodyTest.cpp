/*
 * Checks how bodies move, rest, wake, carry others and are drawn, by comparing them after a run
 * with values worked out by hand. Most of the numbers rest on a physics step of 0.02 s, which is
 * also the frame of a TestWorld unless a test sets another. Settings and pushes are applied first
 * and take effect when frames run. The last tests switch a chain of bones between pose and
 * physics, and compare two equal runs with each other.
 */
#include "Things.h"

#include "Engine/Physics/Character/RagdollJoint.h"
#include "Engine/Physics/Colliders/SphereCollider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/Physics.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <functional>

using namespace Engine;
using namespace std::chrono_literals;

TEST(RigidBody, FallsAndComesToRest)
{
    TestWorld world;
    MakeGround();
    RigidBody& crate = MakeCrate({0, 3, 0});
    world.Run(500ms);
    EXPECT_NEAR(crate.Velocity().y, -9.81f * 0.5f, 0.05f);
    // Half of 9.81 x 0.5 x 0.5 is 1.226 m of fall. Moving in steps can add about half a step at
    // the final speed, 4.9 x 0.01 = 0.049 m, which the tolerance of 0.06 allows.
    EXPECT_NEAR(crate.Object().Position().y, 3 - 9.81f * 0.125f, 0.06f);
    world.Run(3s);
    EXPECT_NEAR(crate.Object().Position().y, 0.5f, 0.005f);
    EXPECT_TRUE(crate.IsSleeping());
}

TEST(RigidBody, DoesWhatItIsTold)
{
    struct Case {
        const char* name;
        std::function<void(RigidBody&)> act;
        Vector3 velocity; // One step later.
        Vector3 turning;
    };
    // With 2 kg and a step of 0.02 s, a force of 500 gives 500 / 2 x 0.02 = 5 m/s and an impulse
    // of 10 gives 10 / 2 = 5. A torque of 50 gives 50 x 3 x 0.02 = 3 rad/s. An impulse of 1 along
    // z, 0.5 m out on x, turns by -0.5 x 3 = -1.5 rad/s. The explosion gives its full 10 at 2 m of
    // its 4 m radius; lifted by 2 it pushes at 45 degrees, 5 / 1.4142 = 3.5355 each way.
    const Case cases[] = {
        {"nothing", [](RigidBody&) {}, {}, {}},
        {"force", [](RigidBody& body) { body.AddForce({0, 0, 500}); }, {0, 0, 5}, {}},
        {"impulse", [](RigidBody& body) { body.AddImpulse({0, 0, 10}); }, {0, 0, 5}, {}},
        // A cube of 2 kg and 1 m resists turning with 1/3 kg m2.
        {"torque", [](RigidBody& body) { body.AddTorque({0, 50, 0}); }, {}, {0, 3 * RadiansToDegrees, 0}},
        {"impulse at a point", [](RigidBody& body) { body.AddImpulseAt({0, 0, 1}, {0.5f, 10, 0}); }, {0, 0, 0.5f},
            {0, -1.5f * RadiansToDegrees, 0}},
        {"explosion", [](RigidBody& body) { body.AddExplosion(10, {0, 10, -2}, 4); }, {0, 0, 5}, {}},
        {"explosion from below", [](RigidBody& body) { body.AddExplosion(10, {0, 10, -2}, 4, 2); },
            {0, 3.5355f, 3.5355f}, {}},
        {"explosion too far away", [](RigidBody& body) { body.AddExplosion(10, {0, 10, -5}, 4); }, {}, {}},
        {"velocities",
            [](RigidBody& body) {
                body.SetVelocity({1, 2, 3});
                body.SetAngularVelocity({0, 90, 0});
            },
            {1, 2, 3}, {0, 90, 0}},
        {"sleep",
            [](RigidBody& body) {
                body.SetVelocity({1, 2, 3});
                // Putting the body to sleep also drops the velocity set just before.
                body.Sleep();
            },
            {}, {}},
        {"damping",
            [](RigidBody& body) {
                // One step takes away 5 x 0.02 = 0.1 of the speed, so 10 becomes 9.
                body.SetDamping(5);
                body.SetVelocity({0, 0, 10});
            },
            {0, 0, 9}, {}},
        {"kinematic",
            [](RigidBody& body) {
                body.SetKinematic(true);
                // A kinematic body takes no impulse, so it stays where it is.
                body.AddImpulse({0, 0, 10});
            },
            {}, {}},
    };
    for (const auto& [name, act, velocity, turning] : cases) {
        SCOPED_TRACE(name);
        TestWorld world;
        RigidBody& body = MakeCrate({0, 10, 0});
        body.SetMass(2);
        // Without gravity and angular damping, what is left after one step comes from act alone.
        body.SetUsesGravity(false);
        body.SetAngularDamping(0);
        act(body);
        world.RunFrames(1);
        EXPECT_LT(Distance(body.Velocity(), velocity), 0.01f);
        EXPECT_LT(Distance(body.AngularVelocity(), turning), 0.5f);
        // The body moves with the speed it has at the end of the step, so even the first step
        // covers velocity x 0.02.
        EXPECT_LT(Distance(body.Object().Position(), Vector3(0, 10, 0) + velocity * 0.02f), 0.001f);
    }
}

TEST(RigidBody, CarriesItsChildrenAndTurnsAboutItsCenterOfMass)
{
    TestWorld world;
    RigidBody& body = MakeCrate({0, 10, 0});
    SceneObject& child = MakeBox("Child", {4, 10, 0}, Vector3::One(), &body.Object());
    body.SetUsesGravity(false);
    // Two equal boxes 4 m apart balance halfway between them. The center is given relative to the
    // body, so its height of 10 doesn't show.
    EXPECT_LT(Distance(body.CenterOfMass(), {2, 0, 0}), 0.001f);
    // Puts the center on the child. A quarter turn about it leaves the child in place and swings
    // the body from 4 m beside it on x to 4 m beside it on z.
    body.SetCenterOfMass(Vector3(4, 0, 0));
    body.SetAngularDamping(0);
    body.SetAngularVelocity({0, 90, 0});
    world.Run(1s);
    EXPECT_LT(Distance(child.Position(), {4, 10, 0}), 0.02f);
    EXPECT_LT(Distance(body.Object().Position(), {4, 10, 4}), 0.1f);
    // The child is carried rigidly: however the body turns, its local place stays the same.
    EXPECT_LT(Distance(child.LocalPosition(), {4, 0, 0}), 0.001f);
}

// At 200 m/s the bullet covers 4 m in a step, and the wall is 0.2 m thick. Checked at the ends of
// the steps alone, it is at z 48 and then at 52 and never touches.
TEST(RigidBody, AFastOneStopsAtAThinWallOnlyWithContinuousDetection)
{
    struct Impact : Component {
        std::vector<float> speeds;
        void OnContactBegin(const Contact& contact) override { speeds.push_back(contact.relativeVelocity.Length()); }
    };
    for (const auto detection : {CollisionDetection::Discrete, CollisionDetection::Continuous}) {
        TestWorld world;
        MakeBox("Wall", {0, 0, 50}, {10, 10, 0.2f});
        SceneObject& bullet = SceneObject::Create("Bullet");
        bullet.AddComponent<SphereCollider>().SetRadius(0.05f);
        auto& body = bullet.AddComponent<RigidBody>();
        body.SetDetection(detection);
        body.SetVelocity({0, 0, 200});
        const auto& impact = bullet.AddComponent<Impact>();
        world.Run(500ms);
        if (detection == CollisionDetection::Continuous) {
            EXPECT_LT(bullet.Position().z, 50);
            // One touch must be reported once. Its speed must be the one before the impact, not
            // what is left after it.
            ASSERT_EQ(impact.speeds.size(), 1u);
            EXPECT_NEAR(impact.speeds[0], 200, 5);
        } else {
            EXPECT_GT(bullet.Position().z, 90);
        }
    }
}

// Frames of 0.03 s over steps of 0.02 s end by turns half a step after the last step and right on
// one, so the steps done are 1, 3, 4 and 6. The drawn place is read from the object in
// OnLateUpdate, the place of the last step from the body.
TEST(RigidBody, IsShownSmoothlyBetweenTheSteps)
{
    struct Case {
        Interpolation interpolation;
        float steps; // By which it is shown ahead of its last step.
    };
    for (const auto& [interpolation, steps] : {Case{Interpolation::None, 0}, Case{Interpolation::Interpolate, -0.5f},
             Case{Interpolation::Extrapolate, 0.5f}}) {
        SCOPED_TRACE(steps);
        TestWorld world;
        RigidBody& body = MakeCrate({});
        body.SetUsesGravity(false);
        body.SetDrawnPose(interpolation);
        body.SetVelocity({0, 0, 50}); // A metre a step.
        // A value that no case expects, so a watcher that is never called makes the test fail.
        float shown = -1;
        struct Watcher : Component {
            float* shown = nullptr;
            void OnLateUpdate() override { *shown = Object().Position().z; }
        };
        body.Object().AddComponent<Watcher>().shown = &shown;
        world.SetFrameSeconds(0.03);
        for (const int stepsDone : {1, 3, 4, 6}) {
            world.RunFrames(1);
            const bool isBetween = stepsDone == 1 || stepsDone == 4; // Else a whole step has passed since.
            // Half a step after the last one, Interpolate is halfway between the last two places.
            // Right on a step it is still a whole one behind, while the other two are on it.
            const float ahead = isBetween ? steps : interpolation == Interpolation::Interpolate ? -1.0f : 0.0f;
            EXPECT_NEAR(shown, static_cast<float>(stepsDone) + ahead, 0.001f);
            EXPECT_NEAR(body.Position().z, static_cast<float>(stepsDone), 0.001f);
        }
        // The move must start from 100 and not be blended with the old place. The next frame holds
        // one step, hence 101.
        body.Object().SetPosition({0, 0, 100});
        world.RunFrames(1);
        EXPECT_NEAR(body.Position().z, 101, 0.001f);
    }
}

// With frames of 1/144 s, many hold no step at all, yet the drawn place must advance evenly.
// Turning a child in each frame, or moving the body by code within the step, must not disturb
// that.
TEST(RigidBody, IsShownSmoothlyWhileItsPartsMoveOrCodeMovesItInTheStep)
{
    struct Carrier : Component {
        std::vector<float> shown;
        void OnPhysicsStep() override
        {
            // 0.1 m in each step of 0.02 s is 5 m/s, the same speed that the dynamic body gets
            // from SetVelocity, so both rounds can share the checks.
            if (Object().GetComponent<RigidBody>()->IsKinematic())
                Object().SetPosition(Object().Position() + Vector3(0, 0, 0.1f));
        }
        // The count of frames so far serves as the angle, so the blade has a new pose in each
        // update.
        void OnUpdate() override { Object().Child(0).SetLocalEulerAngles({static_cast<float>(shown.size()), 0, 0}); }
        void OnLateUpdate() override { shown.push_back(Object().Position().z); }
    };
    for (const bool isKinematic : {false, true}) {
        SCOPED_TRACE(isKinematic);
        TestWorld world;
        RigidBody& body = MakeCrate({});
        MakeBox("Blade", {0, 0, 1}, Vector3::One(), &body.Object());
        body.SetUsesGravity(false);
        body.SetKinematic(isKinematic);
        body.SetDrawnPose(Interpolation::Interpolate);
        body.SetVelocity({0, 0, 5});
        const auto& shown = body.Object().AddComponent<Carrier>().shown;
        world.SetFrameSeconds(1.0 / 144);
        world.RunFrames(60);
        // The first frames are left out, as drawing between two steps needs some steps to have
        // been done. After that each frame has to add 5 / 144 = 0.035 m.
        for (std::size_t i = 10; i < shown.size(); i++)
            ASSERT_NEAR(shown[i] - shown[i - 1], 5.0f / 144, 0.001f);
        EXPECT_NEAR(body.Velocity().z, 5, 0.01f);
    }
}

// A sleeping crate must notice that its support was destroyed, moved, switched off or made
// smaller, both when the support is a plain collider and when it has a body.
TEST(RigidBody, WakesWhenItsSupportGoes)
{
    const std::function<void(SceneObject&)> ways[] = {
        [](SceneObject& support) { DestroyNow(&support); },
        [](SceneObject& support) { support.SetPosition({50, 0, 0}); },
        [](SceneObject& support) { support.GetComponent<Collider>()->SetEnabled(false); },
        [](SceneObject& support) { support.GetComponent<BoxCollider>()->SetSize({1, 0.5f, 1}); },
    };
    for (const bool isBody : {false, true}) {
        for (const auto& way : ways) {
            TestWorld world;
            SceneObject& support = MakeBox("Support", {});
            if (isBody)
                support.AddComponent<RigidBody>().SetKinematic(true);
            RigidBody& crate = MakeCrate({0, 1, 0});
            world.Run(2s);
            // If the crate were still awake, it would fall anyway and the test would prove
            // nothing.
            ASSERT_TRUE(crate.IsSleeping());
            way(support);
            world.Run(1s);
            // It rested at y 1. On the flatter support, whose top is at 0.25, it comes to rest at
            // 0.75, just under this limit; in the other cases it falls further.
            EXPECT_LT(crate.Object().Position().y, 0.8f);
        }
    }
}

TEST(RigidBody, AKinematicOnePushesAndLifts)
{
    TestWorld world;
    MakeGround();
    RigidBody& lift = MakeCrate({0, 0.5f, 0}, {3, 1, 3});
    lift.SetKinematic(true);
    RigidBody& crate = MakeCrate({0, 1.5f, 0});
    world.Run(2s);
    // A hundred steps of 2 cm up and 1 cm along z. The crate must go along by contact alone, from
    // 1.5 up to 3.5 and 1 m sideways.
    for (int i = 0; i < 100; i++) {
        lift.SetPosition(lift.Position() + Vector3(0, 0.02f, 0.01f));
        world.RunFrames(1);
    }
    EXPECT_NEAR(crate.Object().Position().y, 3.5f, 0.05f);
    EXPECT_NEAR(crate.Object().Position().z, 1, 0.1f);
}

// Goes to and fro three times between bones that are posed by code and bones that fall, so that
// anything left over from one round shows in the next.
TEST(Ragdoll, FollowsTheBonesOrPhysicsInTurn)
{
    TestWorld world;
    MakeGround();
    // A chain of five bones that stands upright.
    std::vector<SceneObject*> bones;
    for (int i = 0; i < 5; i++) {
        SceneObject& bone = SceneObject::Create("Bone", bones.empty() ? nullptr : bones.back());
        bone.SetLocalPosition({0, i == 0 ? 1.0f : 0.4f, 0});
        auto& collider = bone.AddComponent<BoxCollider>();
        // The box spans 0.02 to 0.38 of the 0.4 m up to the next bone, which keeps neighbours in
        // the upright chain from overlapping.
        collider.SetCenter({0, 0.2f, 0});
        collider.SetSize({0.15f, 0.36f, 0.15f});
        // Starts in the posed state, the same that setOn(false) brings back.
        collider.SetEnabled(false);
        bone.AddComponent<RigidBody>().SetKinematic(true);
        // The first bone has no parent to be joined to.
        if (i > 0)
            bone.AddComponent<RagdollJoint>();
        bones.push_back(&bone);
    }
    const auto setOn = [&](bool isOn) {
        for (SceneObject* bone : bones) {
            bone->GetComponent<RigidBody>()->SetKinematic(!isOn);
            bone->GetComponent<Collider>()->SetEnabled(isOn);
            // The sideways push topples the chain, which might otherwise stay balanced upright.
            bone->GetComponent<RigidBody>()->SetVelocity({1, 0, 0});
        }
    };
    for (int round = 0; round < 3; round++) {
        world.Run(500ms);
        // The last bone is at 1 + 4 x 0.4 = 2.6 while the pose holds.
        EXPECT_NEAR(bones[4]->Position().y, 2.6f, 0.001f);
        setOn(true);
        world.Run(3s);
        EXPECT_LT(bones[4]->Position().y, 1);
        EXPECT_GT(bones[0]->Position().y, -0.1f);
        for (int i = 1; i < 5; i++) {
            // The joints must keep the bones 0.4 m apart within 3 cm, and bent by less than 60
            // degrees, even after the fall.
            EXPECT_NEAR(bones[static_cast<std::size_t>(i)]->LocalPosition().y, 0.4f, 0.03f);
            EXPECT_LT(Angle(bones[static_cast<std::size_t>(i)]->LocalRotation(), {}), 60);
        }
        setOn(false);
        // Stands the chain up again for the next round. The bodies are kinematic by now, so they
        // follow the bones instead of falling on.
        bones[0]->SetPose({0, 1, 0}, {});
        for (std::size_t i = 1; i < 5; i++) {
            bones[i]->SetLocalPosition({0, 0.4f, 0});
            bones[i]->SetLocalRotation({});
        }
    }
}

// Two runs in one process must end in exactly equal places, without a tolerance. For that, both
// have to draw the same random numbers and solve the contacts of the pile in the same order.
TEST(Physics, SameRunGivesTheSameBytes)
{
    const auto run = [] {
        TestWorld world;
        MakeGround();
        std::vector<SceneObject*> crates;
        for (int i = 0; i < 60; i++) {
            const auto level = static_cast<float>(i);
            crates.push_back(&MakeCrate({Random::Range(-1.0f, 1.0f), 1 + level, Random::Range(-1.0f, 1.0f)}).Object());
        }
        std::vector<Vector3> places;
        for (int second = 0; second < 5; second++) {
            world.Run(1s);
            Destroy(crates[static_cast<std::size_t>(second)]);
            // Overwrites the pointer to the destroyed crate, so the loop below never reads it. The
            // list keeps its 60 entries, with the last crate in it more than once.
            crates[static_cast<std::size_t>(second)] = crates.back();
            for (const SceneObject* crate : crates)
                places.push_back(crate->Position());
        }
        return places;
    };
    const auto first = run();
    std::vector<std::unique_ptr<char[]>> blocks; // Other addresses this time.
    // Blocks of 1 to 3664 bytes stay allocated through the second run, so anything sorted by
    // pointer would come out differently and fail the comparison.
    for (int i = 0; i < 100; i++)
        blocks.push_back(std::make_unique<char[]>(static_cast<std::size_t>(i) * 37 + 1));
    EXPECT_EQ(run(), first);
}
