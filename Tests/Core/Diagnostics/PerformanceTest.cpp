/*
 * Tests that a measured time stays readable under its key and is logged.
 */
#include "Core/Diagnostics/Performance.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Halvern;

TEST(Performance, KeepsTheTimeOfAKey)
{
    using namespace Diagnostics;
    TestWorld world;
    EXPECT_FALSE(Performance::TryGetExecutionTime("load"));
    Performance::StartExecution("load");
    Performance::EndExecution("load");
    const auto time = Performance::TryGetExecutionTime("load");
    // A second end without a start must not overwrite the time already taken.
    Performance::EndExecution("load");
    EXPECT_EQ(Performance::TryGetExecutionTime("load"), time);
    EXPECT_TRUE(world.HasLogged("Performance: Execution of \"load\" took 0 ms ("));
}
