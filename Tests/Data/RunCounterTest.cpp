/*
 * Runs the counter program as a process of its own, first over several starts that end in
 * different ways, then on a save that cannot be read.
 */
#include "DataRun.h"

#include <gtest/gtest.h>

#include <cstdio>

TEST(RunCounter, CountsEachRunHoweverTheLastOneEnded)
{
    const Disk disk;
    int run = 0;
    for (const std::string end : {"quit", "pause", "kill", "quit", "quit"}) {
        const std::string command = "exec '" RUN_COUNTER "' " + disk.folder.string() + " " + end;
        FILE* program = popen(command.c_str(), "r");
        ASSERT_TRUE(program);
        char line[100] = "";
        EXPECT_TRUE(fgets(line, sizeof line, program));
        pclose(program);
        // The count has to go on from 1 to 5, also after the runs that were paused or killed.
        EXPECT_EQ(line, fmt::format("This is run {}.\n", ++run)) << end;
    }
}

TEST(RunCounter, DumpsADamagedSave)
{
    const Disk disk;
    Engine::Preferences::Open(disk.folder / "Preferences.db");
    Engine::Preferences::SetText("dict_formatter_meta_0", "chunk_0_0");
    Engine::Preferences::SetText("chunk_0_0", "damaged");
    Engine::Preferences::Close();
    ASSERT_EQ(std::system(("'" RUN_COUNTER "' " + disk.folder.string() + " > /dev/null 2>&1").c_str()), 0);
    EXPECT_FALSE(std::filesystem::is_empty(disk.folder / "DataContainerDump"));
}
