#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Joints.h"
#include "Engine/Names.h"
#include "Engine/Render/Renderer.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using Engine::Animator;
using Engine::FindJoint;

TEST(Person, SkinBendsWithTheJoints)
{
    TestWorld world;
    SceneObject& body = world.Spawn("Characters/Body");
    body.GetComponent<Animator>()->SetEnabled(false);
    const auto* skin = body.GetComponentInChildren<Engine::SkinnedMeshRenderer>();
    const auto lowest = [&] {
        Engine::Mesh mesh;
        skin->Bake(mesh);
        return std::ranges::min_element(mesh.vertices, {}, &Vector3::y)->y;
    };
    EXPECT_NEAR(lowest(), 0, 0.01f);
    EXPECT_EQ(skin->mesh->parts.size(), skin->materials.size());
    FindJoint(body, "LeftThigh")->SetLocalEulerAngles({-90, 0, 0});
    EXPECT_NEAR(lowest(), 0, 0.01f);
    FindJoint(body, "RightThigh")->SetLocalEulerAngles({-90, 0, 0});
    EXPECT_GT(lowest(), 0.7f);
    EXPECT_TRUE(world.log.empty());
}

// What touches the ground must not slide over it, at any speed between the clips too.
TEST(Person, FeetKeepToTheGround)
{
    constexpr Vector3 heel{0, -0.08f, -0.06f};
    constexpr Vector3 ball{0, -0.08f, 0.13f};
    for (const float speed : {-3.0f, 0.0f, 2.0f, 3.0f, 4.0f, 5.335f}) {
        TestWorld world;
        SceneObject& body = world.Spawn("Characters/Body");
        body.GetComponent<Animator>()->SetFloat("Speed", speed);
        world.Run(std::chrono::seconds(1));
        float slid = 0;
        int touching = 0;
        float deepest = 0;
        std::vector<Vector3> last;
        for (int frame = 0; frame < 100; frame++) {
            body.SetPosition(body.Position() + Vector3(0, 0, speed * 0.02f));
            world.RunFrames(1);
            std::vector<Vector3> points;
            for (const char* foot : {"LeftFoot", "RightFoot"}) {
                for (const Vector3 point : {heel, ball})
                    points.push_back(FindJoint(body, foot)->ToWorld(point));
            }
            for (std::size_t i = 0; i < last.size(); i++) {
                deepest = std::min(deepest, points[i].y);
                if (points[i].y > 0.008f || last[i].y > 0.008f)
                    continue;
                touching++;
                slid += std::abs(points[i].z - last[i].z);
            }
            last = points;
        }
        EXPECT_GT(touching, 40) << speed;
        EXPECT_LT(slid / static_cast<float>(touching) / 0.02f, 0.2f) << speed;
        EXPECT_GT(deepest, -0.03f) << speed;
    }
}
