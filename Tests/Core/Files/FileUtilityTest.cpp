#include "Core/Files/FileUtility.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Halvern::Utility;
namespace Files = std::filesystem;

struct FileUtilityTest : testing::Test {
    TestWorld world;
    TestFolders folders;
};

TEST_F(FileUtilityTest, PathsStayBelowTheirFolder)
{
    world.ExpectProblem("does not lie below its folder");
    struct Case {
        std::string path;
        std::string resolved; // Below the persistent folder; empty when it is refused.
    };
    for (const auto& [path, resolved] : {Case{"a/b.json", "a/b.json"}, {"a/../b", "a/../b"},
             {folders.persistent / "c", "c"}, {"", ""}, {".", ""}, {"a/..", ""}, {"../Cache/x", ""}, {"a/../../x", ""},
             {"/etc/hosts", ""}, {folders.persistent.string() + "2/x", ""}, {std::string("..\0", 3), ""}}) {
        const std::string expected = resolved.empty() ? "" : folders.persistent / resolved;
        EXPECT_EQ(FileUtility::GetGlobalPathToFile(path, TargetDirectory::PersistentDataPath), expected) << path;
    }
    EXPECT_EQ(FileUtility::GetGlobalPathToFile("../x", TargetDirectory::Global), "../x");
    EXPECT_THROW(FileUtility::GetGlobalPathToFile("x", static_cast<TargetDirectory>(7)), std::out_of_range);

    FileUtility::WriteTextFile("kept", "text", TargetDirectory::PersistentDataPath);
    for (const char* path : {"", ".", "..", "../Persistent", "x/.."})
        EXPECT_FALSE(FileUtility::DeleteDirectory(path, TargetDirectory::PersistentDataPath)) << path;
    EXPECT_TRUE(FileUtility::FileExists("kept", TargetDirectory::PersistentDataPath));
}

TEST_F(FileUtilityTest, WritesReadsMovesAndDeletes)
{
    constexpr auto Cache = TargetDirectory::Cache;
    EXPECT_EQ(FileUtility::ReadTextFile("deep/down/file", Cache), std::nullopt);
    EXPECT_TRUE(FileUtility::WriteTextFile("deep/down/file", "first", Cache));
    EXPECT_TRUE(FileUtility::WriteTextFile("deep/down/file", "one\r\ntwo", Cache));
    EXPECT_EQ(FileUtility::ReadTextFile("deep/down/file", Cache), "one\r\ntwo");

    EXPECT_FALSE(FileUtility::MoveFile("missing", "anywhere", Cache));
    EXPECT_TRUE(world.log.empty());
    FileUtility::WriteTextFile("other", "other", Cache);
    EXPECT_FALSE(FileUtility::MoveFile("other", "deep/down/file", Cache));
    EXPECT_TRUE(world.HasLogged("Cannot move file to the occupied path."));
    EXPECT_TRUE(FileUtility::MoveFile("other", "new/place", Cache));
    EXPECT_EQ(FileUtility::ReadTextFile("new/place", Cache), "other");

    EXPECT_TRUE(FileUtility::DeleteFile("new/place", Cache));
    EXPECT_TRUE(FileUtility::DeleteDirectory("deep", Cache));
    EXPECT_FALSE(FileUtility::DirectoryExists("deep", Cache));

    bool isWritten = false;
    FileUtility::WriteBinaryFileAsync(
        "later", std::string("\0\1", 2), Cache, [&](WriteResult result) { isWritten = bool(result); });
    EXPECT_FALSE(isWritten);
    world.RunFrames(1);
    EXPECT_TRUE(isWritten);
    EXPECT_EQ(FileUtility::ReadBinaryFile("later", Cache), std::string("\0\1", 2));
}

TEST_F(FileUtilityTest, TheLastWriteOrDeleteCounts)
{
    for (int i = 0; i < 200; i++) {
        const std::string last = std::to_string(i);
        for (const std::string& text : {std::string(100'000, 'a'), std::string("b")})
            FileUtility::WriteTextFileAsync("file", text, TargetDirectory::Cache);
        const bool isDeleted = i % 3 == 2;
        if (isDeleted)
            FileUtility::DeleteFile("file", TargetDirectory::Cache);
        else if (i % 3 == 1)
            FileUtility::WriteTextFile("file", last, TargetDirectory::Cache);
        else
            FileUtility::WriteTextFileAsync("file", last, TargetDirectory::Cache);
        world.RunFrames(1);
        ASSERT_EQ(
            FileUtility::ReadTextFile("file", TargetDirectory::Cache), isDeleted ? std::nullopt : std::optional(last));
    }
}

TEST_F(FileUtilityTest, AFailedWriteLeavesTheOldText)
{
    FileUtility::WriteTextFile("file", "old", TargetDirectory::Cache);
    // What is being written has no room, as on a full disk.
    Files::create_directories(folders.cache / "file.~unfinished");
    EXPECT_EQ(FileUtility::WriteTextFile("file", "new", TargetDirectory::Cache).reason, std::errc::is_a_directory);
    EXPECT_EQ(FileUtility::ReadTextFile("file", TargetDirectory::Cache), "old");
}

TEST_F(FileUtilityTest, DeliveredFilesAreOnlyRead)
{
    constexpr auto Delivered = TargetDirectory::StreamingAssets;
    TestFolders::Write(folders.streamingAssets / "note", "a\r\nb");
    EXPECT_EQ(FileUtility::ReadTextFile("note", Delivered), "a\nb\n");
    EXPECT_EQ(FileUtility::ReadBinaryFile("note", Delivered), "a\r\nb");

    EXPECT_FALSE(FileUtility::WriteTextFile("note", "x", Delivered));
    EXPECT_EQ(world.log.back(), "You can't write to Streaming assets in runtime!");
    world.TakeLog();
    EXPECT_FALSE(FileUtility::DeleteFile("note", Delivered));
    EXPECT_FALSE(FileUtility::DeleteDirectory("note", Delivered));
    EXPECT_FALSE(FileUtility::CreateDirectory("new", Delivered));
    EXPECT_FALSE(FileUtility::MoveFile("note", "new", Delivered));
    EXPECT_EQ(world.TakeLog(), std::vector<std::string>(4, "You can't modify Streaming Assets in runtime!"));
    EXPECT_TRUE(FileUtility::FileExists("note", Delivered));
}

TEST(FileUtilityPaths, AreJoinedWithOneSlash)
{
    EXPECT_EQ(FileUtility::CombinePath({"a", "", "b/", "c"}), "a/b/c");
    EXPECT_EQ(FileUtility::CombinePath({}), "");
    EXPECT_EQ(FileUtility::GetFilePathInBaseApk("/app/split_config.en.apk!/a"), "/app/base.apk!/a");
    EXPECT_EQ(FileUtility::FixPathFileProtocol("/data/x"), "file:///data/x");
    EXPECT_EQ(FileUtility::FixPathFileProtocol("http://x/y"), "http://x/y");
}
