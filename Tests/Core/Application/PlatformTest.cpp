/*
 * Checks that the platform number is read from the text file the build leaves in the content
 * folder, and that it is turned into a name.
 */
#include "Core/Application/Platform.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using Halvern::Platform;

TEST(Platform, IsWhatTheBuildWrote)
{
    TestWorld world;
    const TestFolders folders;
    struct Case {
        std::string text;
        int number;
        std::string name;
    };
    // The line break after 3 is ignored. 6 and 18 keep their number although they have no name,
    // while text without a number gives 0.
    for (const auto& [text, number, name] :
        {Case{"3\n", Platform::Android, "Android"}, {"5", 5, "WSAPlayer"}, {"6", 6, "Unknown"},
            {"12", 12, "Nintendo Switch"}, {"18", 18, "Unknown"}, {"abc", 0, "Unknown"}, {"", 0, "Unknown"}}) {
        TestFolders::Write(folders.content / "Core/BuildDefines/platformInfo.txt", text);
        Platform::ReloadCurrentPlatformFile();
        EXPECT_EQ(Platform::Current(), number) << text;
        EXPECT_EQ(Platform::CurrentPlatformName(), name) << text;
    }
}
