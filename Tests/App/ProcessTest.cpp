/*
 * Runs the whole program through the shell, headless and on a data folder below the fixture's own
 * root, and judges each run by its exit status.
 */
#include "TestSupport/LocalServer.h"
#include "TestSupport/TestFolders.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <string>

namespace {

// The program itself, on data of its own.
struct ProcessTest : testing::Test {
    std::string Command(const std::string& options) const
    {
        return "'" TOWN "' --headless --data '" + (folders.root / "Data").string() + "' " + options;
    }

    TestFolders folders;
};

} // namespace

TEST_F(ProcessTest, EndsWellWhileSecureTransfersBegin)
{
    const LocalServer server([](const LocalServer::Request&) { return LocalServer::Answer(); });
    const std::string address = "https" + server.Address("").substr(4);
    const std::string patch = folders.root / "Patch";
    TestFolders::Write(patch,
        R"({"CrossPromoWaterfallSourceConfigNode":{"useProductionServer":false,"customServerUrl":")" + address
            + "\"}}");
    ASSERT_EQ(std::system(Command("--seconds 0 --patch " + patch).c_str()), 0);
    // The first ones fail while the game loads, and the next begin half a second later.
    for (int run = 0; run < 10; run++)
        EXPECT_EQ(std::system(Command("--seconds 0.6").c_str()), 0) << run;
}

TEST_F(ProcessTest, PlaysOnWhenNobodyReadsItsLog)
{
    const std::string result = folders.root / "Result";
    // The shell notes the program's status in a file, since pclose would report that of the echo.
    std::FILE* log = popen(("(" + Command("--seconds 5 --log info") + "; echo $? > " + result + ") 2>&1").c_str(), "r");
    // One byte shows that the program writes; pclose then closes the reading end, so later output
    // meets a broken pipe.
    std::fgetc(log);
    pclose(log);
    EXPECT_EQ(TestFolders::Read(result), "0\n");
}
