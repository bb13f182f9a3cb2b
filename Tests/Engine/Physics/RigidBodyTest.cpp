#include "Things.h"

#include "Engine/Physics/Physics.h"
#include "Engine/Physics/SphereCollider.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Engine;
using namespace std::chrono_literals;

TEST(RigidBody, FallsAndComesToRest)
{
    TestWorld world;
    MakeGround();
    RigidBody& crate = MakeCrate({0, 3, 0});
    world.Run(500ms);
    EXPECT_NEAR(crate.Velocity().y, -9.81f * 0.5f, 0.05f);
    EXPECT_NEAR(crate.Object().Position().y, 3 - 9.81f * 0.125f, 0.06f);
    world.Run(3s);
    EXPECT_NEAR(crate.Object().Position().y, 0.5f, 0.005f);
    EXPECT_TRUE(crate.IsSleeping());
}
