/*
 * Fills one registry with the core's types, then the UI's, and fails if the second call throws.
 */
#include "UI/Describe.h"

#include "Core/Describe.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

TEST(UIModule, ItsTypesClashWithNoneOfTheKernel)
{
    const TestWorld world;
    Halvern::DescribeCore(Engine::Types::Registry());
    EXPECT_NO_THROW(Halvern::DescribeUI(Engine::Types::Registry()));
}
