/*
 * Takes the cross promotion board through four situations in one running world: before a mission
 * has been attempted, beside the settings window on three screen sizes, on the store window, and
 * after a remote value switches it off. Both windows are hidden and settled before the next
 * situation, so an earlier one cannot bring the board up.
 */
#include "Game/Front/Monetisation/OwnCrossPromotion/CrosspromoController.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Front/Screens/Menus/SettingsWindow.h"
#include "Game/Front/Screens/Play/ResourcesHUD.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Missions/MissionController.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

TEST(CrosspromoController, PlaysAFilmBesideItsWindowsOnceAMissionHasEnded)
{
    ScreenWorld world;
    TestFolders::Write(world.folders.content / "Core/RemoteValues.json",
        R"({"CORE_CONFIG_DIFF": "", "_GAME_VERSION_ON_STORE": "1.0.0"})");
    world.Start();
    auto& controller = *Engine::Scenes::FindFirst<CrosspromoController>();
    const SceneObject& board = *controller.Object().Find("Screen/Safe/Board");
    auto& settings = world.Open<SettingsWindow>();
    // Here the wait has to run out: with no attempt on record, the open window does not bring the
    // board.
    EXPECT_FALSE(world.RunUntil([&] { return board.IsActive(); }, 3));
    settings.Hide();
    world.Settle();

    MissionController::SetPlayerMissionsAttempts(1);
    settings.Show();
    EXPECT_TRUE(world.RunUntil([&] { return board.IsActive(); }, 10));
    const auto& frame = *world.Find("SettingsWindow/Frame").GetComponent<LayoutRect>();
    for (const auto& [width, height] : {std::pair{1024, 768}, {720, 1280}, {1280, 720}}) {
        world.SetScreen(width, height);
        world.RunFrames(2);
        // The middle could lie outside the frame while an edge still overlaps it, so half the
        // scaled width goes along: 300 at a scale of 0.5 gives 75.
        const float half = board.GetComponent<LayoutRect>()->Size().x * board.LocalScale().x / 2;
        EXPECT_FALSE(frame.Contains(world.MiddleOf(board), half)) << "It covers them on a screen " << width << " wide.";
    }
    settings.Hide();
    world.Settle();
    EXPECT_FALSE(board.IsActive());

    controller.boardsWithCrosspromoVideo.push_back(WindowKeys::Store);
    auto& store = world.Open<StoreWindow>();
    EXPECT_TRUE(world.RunUntil([&] { return board.IsActive() && !IsWindowHidden<ResourcesHUD>(); }, 10));
    store.Hide();
    world.Settle();

    RemoteValue::RemoteConfigFetchedSuccess(
        {{"_GAME_VERSION_ON_STORE", "1.0.0"}, {"_GAME_DISABLE_QUOMB_CROSSPROMO", "true"}});
    settings.Show();
    EXPECT_FALSE(world.RunUntil([&] { return board.IsActive(); }, 3));
}
