/*
 * Opens a console page and looks for the company's name on it.
 */
#include "ConsoleWorld.h"

#include <gtest/gtest.h>

TEST(BasicAppInfo, TellsWhoseProgramItIs)
{
    ConsoleWorld world;
    world.Open();
    world.OpenPage("Basic App Info");
    EXPECT_TRUE(world.Find("Company name: Thornlake"));
}
