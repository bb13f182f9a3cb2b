/*
 * Runs DynamicResolution on a simulated 1920x1080 screen at 20 frames per second and compares the
 * text it writes to the label beside it.
 */
#include "Game/Shell/Cameras/DynamicResolution.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Label.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(DynamicResolution, ShrinksWhenPicturesComeSlowlyAndTellsSo)
{
    Engine::Application::SimulateScreen(Engine::ScreenInfo{1920, 1080, {0, 0, 1920, 1080}});
    GameWorld world;
    world.SetFrameSeconds(0.05);
    SceneObject& overlay = SceneObject::Create("Overlay");
    const auto& label = overlay.AddComponent<Engine::Label>();
    overlay.AddComponent<DynamicResolution>();
    world.Run(2.6s);
    // 1574x885 is 0.82 of the screen with fractions dropped (1574.4 and 885.6); the current
    // modifier is still 1.
    EXPECT_EQ(label.text,
        "20 FPS - 20 Avg FPS\nResolution at next refresh: 1574x885\nOriginal resolution: 1920x1080\n"
        "Current res and modifier: 1920x1080 * 1");
    Engine::Application::SimulateScreen({});
}
