/*
 * Examines a whole character: the skin follows the joints, the feet do not slide, blows land in
 * time, the dead stay down and a pistol points ahead while walking. The tests steer its animator
 * by parameters, layers and states, let frames pass and measure joints or the baked skin. They
 * check bounds rather than exact poses, so the clips may change a little without breaking them.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Joints.h"
#include "Engine/Names.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using Engine::Animator;
using Engine::FindJoint;

namespace {

struct BlowRecorder : Component {
    double hitAt = -1;
    // The last event decides: a text other than Hit sets the time back to -1, which the test reads
    // as no hit.
    void AnimEvent(std::string text) { hitAt = text == "Hit" ? Clock::Time() : -1; }
};

} // namespace

TEST(Person, SkinBendsWithTheJoints)
{
    TestWorld world;
    SceneObject& body = world.Spawn("Characters/Body");
    // Otherwise the animator would pose the thighs again and undo the angles set below.
    body.GetComponent<Animator>()->SetEnabled(false);
    const auto* skin = body.GetComponentInChildren<Engine::SkinnedMeshRenderer>();
    // Bakes the skin in its present pose and returns the height of its lowest vertex.
    const auto lowest = [&] {
        Engine::Mesh mesh;
        skin->Bake(mesh);
        return std::ranges::min_element(mesh.vertices, {}, &Vector3::y)->y;
    };
    EXPECT_NEAR(lowest(), 0, 0.01f);
    EXPECT_EQ(skin->mesh->parts.size(), skin->materials.size());
    FindJoint(body, "LeftThigh")->SetLocalEulerAngles({-90, 0, 0});
    // The other leg still stands, so the lowest point has not moved. Only with both thighs raised
    // does it leave the ground.
    EXPECT_NEAR(lowest(), 0, 0.01f);
    FindJoint(body, "RightThigh")->SetLocalEulerAngles({-90, 0, 0});
    EXPECT_GT(lowest(), 0.7f);
    EXPECT_TRUE(world.log.empty());
}

// What touches the ground must not slide over it, at any speed between the clips too.
TEST(Person, FeetKeepToTheGround)
{
    // Points of the sole, relative to the foot joint: 8 cm below it, the heel behind and the ball
    // in front.
    constexpr Vector3 heel{0, -0.08f, -0.06f};
    constexpr Vector3 ball{0, -0.08f, 0.13f};
    for (const float speed : {-3.0f, 0.0f, 2.0f, 3.0f, 4.0f, 5.335f}) {
        TestWorld world;
        SceneObject& body = world.Spawn("Characters/Body");
        body.GetComponent<Animator>()->SetFloat("Speed", speed);
        // The blend needs time to settle at the new speed before anything is measured.
        world.Run(std::chrono::seconds(1));
        float slid = 0;
        int touching = 0;
        float deepest = 0;
        std::vector<Vector3> last;
        for (int frame = 0; frame < 100; frame++) {
            // The clips do not carry the body forwards, so the test moves it by the way of one
            // frame, 0.04 m at 2 m/s.
            body.SetPosition(body.Position() + Vector3(0, 0, speed * 0.02f));
            world.RunFrames(1);
            std::vector<Vector3> points;
            for (const char* foot : {"LeftFoot", "RightFoot"}) {
                for (const Vector3 point : {heel, ball})
                    points.push_back(FindJoint(body, foot)->ToWorld(point));
            }
            // Nothing is compared in the first frame, as last is still empty.
            for (std::size_t i = 0; i < last.size(); i++) {
                deepest = std::min(deepest, points[i].y);
                // A point counts as touching only if it was within 8 mm of the ground in both
                // frames; a foot being set down or lifted may move.
                if (points[i].y > 0.008f || last[i].y > 0.008f)
                    continue;
                touching++;
                slid += std::abs(points[i].z - last[i].z);
            }
            last = points;
        }
        // The mean below says something only if enough contacts went into it.
        EXPECT_GT(touching, 40) << speed;
        // Mean slide per frame, divided by the frame time, in metres per second. 0.3 m over 100
        // contacts is 0.003 m a frame, or 0.15 m/s, and passes.
        EXPECT_LT(slid / static_cast<float>(touching) / 0.02f, 0.2f) << speed;
        EXPECT_GT(deepest, -0.03f) << speed;
    }
}

TEST(Person, BlowsLandInTimeAndTheDeadLie)
{
    struct Case {
        const char* parameter;
        int value;
        const char* state;
        bool hits;
    };
    for (const auto& [parameter, value, state, hits] : {Case{"Punch", 0, "Jab", true}, {"Punch", 4, "Hook", true},
             {"Kick", 3, "Kick", true}, {"Death", 0, "FallBack", false}, {"Death", 3, "FallForward", false}}) {
        TestWorld world;
        SceneObject& body = world.Spawn("Characters/Body");
        Engine::Types::Registry().Add<BlowRecorder>("BlowRecorder").Operation("AnimEvent", &BlowRecorder::AnimEvent);
        auto& blows = body.AddComponent<BlowRecorder>();
        Animator& animator = *body.GetComponent<Animator>();
        world.RunFrames(10);
        const double begin = Clock::Time();
        animator.SetInteger(parameter, value);
        world.RunFrames(1);
        EXPECT_TRUE(animator.IsPlaying(state));
        // With the frame above this makes 1.5 s, long enough for a blow to end and for a body to
        // fall.
        world.Run(std::chrono::milliseconds(1480));
        EXPECT_EQ(blows.hitAt >= 0, hits) << state;
        // Where nothing hits, hitAt is -1 and passes too; the line above tells the two apart.
        EXPECT_LT(blows.hitAt, begin + 0.3) << state;
        // After a blow the character is back in its walking state, while a dead one stays in its
        // own, with the head near the ground.
        EXPECT_EQ(animator.IsPlaying("Idle Walk Run Blend"), hits) << state;
        EXPECT_EQ(FindJoint(body, "Head")->Position().y < 0.25f, !hits) << state;
        EXPECT_TRUE(world.log.empty());
    }
}

TEST(Person, AimsForwardsWhileWalking)
{
    TestWorld world;
    SceneObject& body = world.Spawn("Characters/Body");
    Animator& animator = *body.GetComponent<Animator>();
    animator.SetFloat("Speed", 2);
    animator.SetLayerWeight(1, 1);
    animator.Play("PistolAim");
    world.RunFrames(20);
    // Checked in each of 40 frames, because the walk moves the trunk and a single good moment
    // would prove little.
    for (int frame = 0; frame < 40; frame++) {
        world.RunFrames(1);
        const SceneObject& weapons = *FindJoint(body, "Weapons");
        EXPECT_LT(Engine::Angle(weapons.Forward(), Vector3::Forward()), 15);
        EXPECT_NEAR(weapons.Position().y, 1.38f, 0.08f);
        EXPECT_GT(weapons.Position().z, 0.4f);
    }
}
