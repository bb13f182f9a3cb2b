/*
 * Sends random show and hide requests to the windows of a sample scene, then checks that ordinary
 * use still works. Each of the 300 rounds makes eight requests, hides all four windows, and walks
 * from the start window to the languages and back. Rounds share one world, so leftovers of earlier
 * rounds count too.
 */
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

#include <random>

// Whatever was asked before, and however fast, a window can still be opened and used afterwards.
TEST(WindowsSample, RandomRequestsLeaveNoLockBehind)
{
    ScreenWorld world;
    world.Launch("Samples/Windows");
    world.RunFrames(30);
    Halvern::UI::IUIService& service = *Core::UI();
    const char* keys[] = {"Notice", "Question", "Languages", "Start"};
    // The fixed seed repeats the same requests on each run, so a failing round can be reproduced.
    std::mt19937 random(1);
    for (int round = 0; round < 300; round++) {
        std::string story;
        for (int step = 0; step < 8; step++) {
            Halvern::UI::IWindow& window = *service.GetWindow(keys[random() % std::size(keys)]);
            const auto request = random() % 4;
            // About half of the steps run no frame, so the next request meets a transition that
            // has not begun to move; the others wait 0 to 19 frames.
            const int frames = random() % 2 ? 0 : static_cast<int>(random() % 20);
            story += Format("{0} {1} +{2}; ", window.Key(), request, frames);
            if (request == 0)
                window.Show();
            else if (request == 1)
                window.Hide();
            else if (request == 2)
                window.ShowWithoutTransition();
            else
                window.HideWithoutTransition();
            world.RunFrames(frames);
        }
        SCOPED_TRACE(story);
        world.Settle();
        for (const char* key : keys) {
            service.GetWindow(key)->Hide();
            world.Settle();
        }
        service.GetWindow("Start")->Show();
        world.Settle();
        // A fatal check ends the test at the first stuck round, whose story then names the
        // requests responsible.
        ASSERT_FALSE(service.IsHistoryInTransition());
        world.Click("Start/Language");
        ASSERT_TRUE(service.GetWindow("Languages")->IsVisible());
        world.Press(Engine::Key::Escape);
        ASSERT_TRUE(service.GetWindow("Languages")->IsHidden());
        ASSERT_TRUE(service.GetWindow("Start")->IsVisible());
    }
}
