/*
 * Tests that Exceptions::Throw throws or just logs, depending on the settings tree that
 * DiagnosticsConfig follows.
 */
#include "Core/Exceptions/Exceptions.h"
#include "Core/Configuration/DiagnosticsConfig.h"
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
    // Kept to change the value later: the loop doesn't call Follow again, so the tree itself must
    // be read at each throw.
    const auto value = diagnostics.AddProperty("throwExceptions", "TRUE");
    DiagnosticsConfig::Follow(&diagnostics);
    EXPECT_THROW(fail(), std::invalid_argument);
    for (const char* off : {"false", "yes", "1"}) {
        value->SetValue(off);
        EXPECT_NO_THROW(fail());
    }
    // Following null means throwing.
    DiagnosticsConfig::Follow(nullptr);
    EXPECT_THROW(fail(), std::invalid_argument);
    // The first failure and the three in the loop were told; those really thrown were not.
    EXPECT_EQ(told, 4);
    DiagnosticsConfig::Unfollow();
}
