#include "Game/Front/Monetisation/OwnCrossPromotion/CrosspromoController.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Front/Screens/Menus/SettingsWindow.h"
#include "Game/Missions/MissionController.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

TEST(CrosspromoController, PlaysAFilmBesideItsWindowsOnceAMissionHasEnded)
{
    ScreenWorld world;
    TestFolders::Write(world.folders.content / "Core/RemoteValues.json",
        R"({"CORE_CONFIG_DIFF": "", "_GAME_VERSION_ON_STORE": "1.0.0"})");
    world.Start();
    const SceneObject& board = *Engine::Scenes::FindFirst<CrosspromoController>()->Object().Find("Screen/Safe/Board");
    auto& settings = world.Open<SettingsWindow>();
    EXPECT_FALSE(world.RunUntil([&] { return board.IsActive(); }, 3));
    settings.Hide();
    world.Settle();

    MissionController::SetPlayerMissionsAttempts(1);
    settings.Show();
    EXPECT_TRUE(world.RunUntil([&] { return board.IsActive(); }, 10));
    settings.Hide();
    world.Settle();
    EXPECT_FALSE(board.IsActive());

    RemoteValue::RemoteConfigFetchedSuccess(
        {{"_GAME_VERSION_ON_STORE", "1.0.0"}, {"_GAME_DISABLE_QUOMB_CROSSPROMO", "true"}});
    settings.Show();
    EXPECT_FALSE(world.RunUntil([&] { return board.IsActive(); }, 3));
}
