/*
 * Writes built content under a name and a checksum and checks that reading gives back either
 * exactly that content or nothing. Writing happens in the background, so the tests wait for it
 * before they look. The folder is shared by the whole program, which is why each test resets it at
 * its end.
 */
#include "Engine/Base/BuiltFiles.h"

#include "Engine/Base/Background.h"
#include "TestSupport/FullDisk.h"
#include "TestSupport/TestFolders.h"

#include <gtest/gtest.h>

#include <iterator>

using namespace Engine;

TEST(BuiltFiles, ReadsOnlyWhatIsWhole)
{
    const TestFolders folders;
    const auto folder = folders.cache / "Built";
    BuiltFiles::SetFolder(folder);
    // The length is given because the text holds a zero byte, at which a plain literal would end.
    const std::string content("a\0b\nc", 5);
    const auto write = [&](std::uint64_t checksum) {
        BuiltFiles::Write("Thing", checksum, content);
        Background::Wait();
    };
    EXPECT_FALSE(BuiltFiles::Read("Thing", 1));
    write(1);
    EXPECT_EQ(BuiltFiles::Read("Thing", 1), content);
    EXPECT_FALSE(BuiltFiles::Read("Thing", 2));

    // Only one file has been written so far, so the first entry is the one for "Thing".
    const std::filesystem::path file = *std::filesystem::directory_iterator(folder);
    const std::string whole = TestFolders::Read(file);
    std::string changed = whole;
    changed.back()++;
    std::string byAnotherProgram = whole;
    byAnotherProgram.front()++;
    // Changed at its end, changed at its start, too long, and cut short down to nothing: each must
    // read as absent.
    for (const std::string& broken : {changed, byAnotherProgram, whole + "d", whole.substr(0, whole.size() - 1),
             whole.substr(0, 8), whole.substr(0, 3), std::string()}) {
        TestFolders::Write(file, broken);
        EXPECT_FALSE(BuiltFiles::Read("Thing", 1)) << broken.size();
    }
    write(1);
    EXPECT_EQ(BuiltFiles::Read("Thing", 1), content);

    for (std::uint64_t checksum = 2; checksum < 20; checksum++)
        write(checksum);
    // Nineteen checksums were written, but no more than eight files stay.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 8);
    // Without a folder nothing is kept, so the read after the write finds nothing.
    BuiltFiles::SetFolder({});
    write(1);
    EXPECT_FALSE(BuiltFiles::Read("Thing", 1));
}

TEST(BuiltFiles, ThatDoNotFitLeaveTheRoomToOthers)
{
    const TestFolders folders;
    BuiltFiles::SetFolder(folders.cache);
    {
        const FullDisk disk(1000);
        BuiltFiles::Write("Thing", 1, std::string(100'000, 'x'));
        Background::Wait();
    }
    // Not even a part of the 100,000 bytes may stay behind.
    EXPECT_TRUE(std::filesystem::is_empty(folders.cache));
    BuiltFiles::SetFolder({});
}
