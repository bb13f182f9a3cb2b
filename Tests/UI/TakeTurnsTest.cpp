/*
 * Runs the program behind TAKE_TURNS twice, as a process of its own each time, and compares all
 * that it prints with the expected text.
 */
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <cstdlib>

TEST(TakeTurns, ItsWindowComesBackWithTheCoinsOfTheNextPlayer)
{
    const TestWorld world;
    const TestFolders folders;
    const std::filesystem::path output = folders.cache / "output";
    // Both runs share one persistent folder, so the second begins with Ben and finds the 1 coin of
    // Anna.
    for (const char* told : {"Coins of Anna: 0\nCoins of Anna: 1\nCoins of Ben: 0\n",
             "Coins of Ben: 0\nCoins of Ben: 1\nCoins of Anna: 1\n"}) {
        const std::string command = fmt::format("'{}' '{}' '{}' > '{}' 2>&1", TAKE_TURNS, folders.persistent.string(),
            (folders.cache / "shown.png").string(), output.string());
        EXPECT_EQ(std::system(command.c_str()), 0);
        EXPECT_EQ(TestFolders::Read(output), told);
    }
}
