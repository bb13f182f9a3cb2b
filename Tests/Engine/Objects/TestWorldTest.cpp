/*
 * Tests the test world itself: a leftover problem or an unmet expectation fails the test, and time
 * also runs during a pause.
 */
#include "TestSupport/TestWorld.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

using namespace std::chrono_literals;
using namespace Engine;

TEST(TestWorld, FailsOnAProblemThatNobodyTookOrExpected)
{
    const auto test = [] {
        TestWorld world;
        world.ExpectProblem("expected");
        for (const char* problem : {"is expected", "is taken", "is overlooked", "is overlooked"})
            PlainLog::Warning(problem);
        EXPECT_TRUE(world.HasLogged("is taken"));
    };
    EXPECT_NONFATAL_FAILURE(test(), ":\n  2 x is overlooked");
    EXPECT_NONFATAL_FAILURE(TestWorld().ExpectProblem("never comes"), "never comes");
}

TEST(TestWorld, CountsRealTimeWhileTheGameIsPaused)
{
    TestWorld world;
    Clock::SetTimeScale(0);
    world.Run(1s);
    EXPECT_NEAR(Clock::RealTime(), 1, 1e-4);
    Clock::SetTimeScale(0.5f);
    // Run counts game time here: one second at half speed takes two real ones, so 1 + 2 = 3.
    world.Run(1s);
    EXPECT_NEAR(Clock::RealTime(), 3, 1e-4);
}
