/*
 * Checks how the list of installed modules is read from the JSON file in the content folder, and
 * how a module's version text and stream are understood. Each test of the list has its own world
 * and folders and writes the file before its first query.
 */
#include "Core/Application/CoreModuleInfo.h"
#include "Core/Describe.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Halvern::ModuleInfo;

TEST(CoreModuleInfo, ListsWhatTheBuildInstalled)
{
    TestWorld world;
    const TestFolders folders;
    Halvern::DescribeCore(Engine::Types::Registry());
    TestFolders::Write(folders.content / "Core/CoreModuleVersions.json",
        R"([{"id":"ui","version":"2.0.1","displayName":"User interface","subscriptionStream":"public"},
            {"id":"audio","version":"1.2/new","displayName":"audio","subscriptionStream":"alpha"}])");
    ASSERT_EQ(CoreModuleInfo::Modules().size(), 2u);
    // Modules() keeps the order of the file and ModulesSorted() does not. A plain comparison of
    // the display names would put "User interface" first, as capitals come before small letters.
    EXPECT_EQ(CoreModuleInfo::Modules()[0].id, "ui");
    EXPECT_EQ(CoreModuleInfo::ModulesSorted()[0].id, "audio");
    EXPECT_TRUE(CoreModuleInfo::HasKey("ui"));
    EXPECT_FALSE(CoreModuleInfo::HasKey("data"));
}

TEST(CoreModuleInfo, OfTwoWithOneIdTheFirstCounts)
{
    TestWorld world;
    const TestFolders folders;
    Halvern::DescribeCore(Engine::Types::Registry());
    TestFolders::Write(folders.content / "Core/CoreModuleVersions.json",
        R"([{"id":"ui","version":"1.0"},{"id":"ui","version":"2.0"}])");
    // The first entry stands. The second is logged and dropped from both the versions and the
    // modules.
    EXPECT_EQ(CoreModuleInfo::Versions(), (std::map<std::string, std::string>{{"ui", "1.0"}}));
    EXPECT_EQ(CoreModuleInfo::Modules().size(), 1u);
    EXPECT_TRUE(world.HasLogged("'ui' is listed twice"));
}

TEST(CoreModuleInfo, AMissingOrBrokenListIsEmpty)
{
    // The first pass writes no file at all, the second one that breaks off in the middle.
    for (const char* text : {"", "[{"}) {
        TestWorld world;
        const TestFolders folders;
        Engine::Resources::SetFolders({folders.content}); // Without the game's own.
        if (*text)
            TestFolders::Write(folders.content / "Core/CoreModuleVersions.json", text);
        EXPECT_TRUE(CoreModuleInfo::Modules().empty());
        EXPECT_TRUE(CoreModuleInfo::ModulesSorted().empty());
        // Two queries leave one message, so a failed reading must not be reported again by the
        // next query.
        EXPECT_EQ(world.TakeLog().size(), 1u);
    }
}

TEST(CoreModuleData, ReadsItsVersion)
{
    // Two to four numbers are accepted: a fifth is cut off, and so is whatever follows a slash. A
    // single number, or a part that is not a number, gives 0.0.0 for the whole.
    for (const auto& [text, version] : {std::pair{"2.14.1", "2.14.1"}, {"1.2", "1.2"}, {"1.2.3.4.5", "1.2.3.4"},
             {"3.0.1/beta2", "3.0.1"}, {"7", "0.0.0"}, {"1.2.x", "0.0.0"}, {"", "0.0.0"}})
        EXPECT_EQ(CoreModuleData{.version = text}.Version(), version) << text;
    EXPECT_TRUE(CoreModuleData{.subscriptionStream = "public"}.IsPublicStream());
    // "alpha" is neither custom nor unknown to the class; a name it does not know, such as "ours",
    // counts as custom.
    EXPECT_FALSE(CoreModuleData{.subscriptionStream = "alpha"}.IsCustomStream());
    EXPECT_TRUE(CoreModuleData{.subscriptionStream = "ours"}.IsCustomStream());
}
