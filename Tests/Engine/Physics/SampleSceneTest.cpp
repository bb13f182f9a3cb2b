/*
 * Runs the sample physics scene for twelve seconds and checks where two crates and the walker end
 * up, and that nothing was logged.
 */
#include "Engine/Names.h"
#include "Engine/Objects/Scene.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(PhysicsSample, CratesPileUpAndOneIsPushedOffTheTerrace)
{
    TestWorld world("Samples/Physics");
    const SceneObject& top = *Engine::Scenes::FindObject("Crate 14");
    const SceneObject& pushed = *Engine::Scenes::FindObject("Crate 3");
    EXPECT_GT(top.Position().y, 5);
    EXPECT_GT(pushed.Position().y, 1.9f);
    world.Run(12s);
    EXPECT_NEAR(top.Position().y, 2.1f, 0.02f); // On three others.
    EXPECT_LT(pushed.Position().y, 0.5f);
    EXPECT_LT(Distance(Engine::Scenes::FindObject("Walker")->Position(), {5.9f, 1.7f, 0}), 0.2f);
    // The message is evaluated only when the check fails, so log[0] is not read from an empty log.
    EXPECT_TRUE(world.log.empty()) << world.log[0];
}
