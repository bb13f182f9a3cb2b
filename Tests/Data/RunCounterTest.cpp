#include "DataRun.h"

#include <gtest/gtest.h>

#include <cstdio>

TEST(RunCounter, CountsEachRunHoweverTheLastOneEnded)
{
    const Disk disk;
    int run = 0;
    for (const std::string end : {"quit", "pause", "kill", "quit", "quit"}) {
        const std::string command = "exec " RUN_COUNTER " " + disk.folder.string() + " " + end;
        FILE* program = popen(command.c_str(), "r");
        ASSERT_TRUE(program);
        char line[100] = "";
        EXPECT_TRUE(fgets(line, sizeof line, program));
        pclose(program);
        EXPECT_EQ(line, fmt::format("This is run {}.\n", ++run)) << end;
    }
}
