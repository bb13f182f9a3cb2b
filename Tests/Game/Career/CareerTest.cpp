#include "Career/Playthrough.h"

#include <gtest/gtest.h>

TEST(Career, TheStoryIsWonUpToTheVan)
{
    Playthrough game("Brevantor", 1);
    game.WinMissions(7);
    EXPECT_EQ(game.losses, 0);
}
