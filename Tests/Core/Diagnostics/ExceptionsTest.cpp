/*
 * Tests that Exceptions::Throw either throws or merely logs, as the configuration says, and that
 * Performance keeps a measured time under its key.
 */
#include "Core/Diagnostics/Exceptions.h"
#include "Core/Diagnostics/Performance.h"
#include "Core/Trees/PropertyTree.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Halvern;

TEST(Exceptions, AreThrownAsTheConfigurationSays)
{
    TestWorld world;
    world.ExpectProblem("Exception has not been thrown!");
    int told = 0;
    const auto subscription = Exceptions::WouldThrow().Subscribe([&](const std::exception&) { told++; });
    const auto fail = [] { Exceptions::Throw(std::invalid_argument("wrong")); };

    EXPECT_NO_THROW(fail());
    EXPECT_EQ(world.log, std::vector<std::string>{"Exception has not been thrown! wrong"});
    EXPECT_EQ(told, 1);

    PropertyTree diagnostics;
    // Capital letters count as true as well. The property is kept because its value is changed
    // below without another Initialize, so each throw must read it afresh.
    const auto value = diagnostics.AddProperty("throwExceptions", "TRUE");
    Exceptions::Initialize(&diagnostics);
    EXPECT_THROW(fail(), std::invalid_argument);
    for (const char* off : {"false", "yes", "1"}) {
        value->SetValue(off);
        EXPECT_NO_THROW(fail());
    }
    // A null tree makes exceptions be thrown, unlike the state before the first Initialize.
    Exceptions::Initialize(nullptr);
    EXPECT_THROW(fail(), std::invalid_argument);
    // Subscribers hear of exceptions that weren't thrown: one at the start and three in the loop.
    EXPECT_EQ(told, 4);
    Exceptions::Deinitialize();
}

TEST(Performance, KeepsTheTimeOfAKey)
{
    using namespace Diagnostics;
    TestWorld world;
    EXPECT_FALSE(Performance::TryGetExecutionTime("load"));
    Performance::StartExecution("load");
    Performance::EndExecution("load");
    const auto time = Performance::TryGetExecutionTime("load");
    // An end without a new start must leave the measured time alone.
    Performance::EndExecution("load");
    EXPECT_EQ(Performance::TryGetExecutionTime("load"), time);
    EXPECT_TRUE(world.HasLogged("Performance: Execution of \"load\" took 0 ms ("));
}
