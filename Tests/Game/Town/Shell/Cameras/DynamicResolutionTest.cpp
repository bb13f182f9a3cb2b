/*
 * Runs worlds with a fixed frame length and checks how DynamicResolution answers slow frames. The
 * results are read from the label's text and from Engine::RenderScale(). The simulated screen is
 * set outside the world, so a test that changes it puts it back at its end.
 */
#include "Game/Town/Shell/Cameras/DynamicResolution.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Label.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Town/Shell/World/SceneLoader.h"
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
    // Frames of 0.05 s make 20 FPS. 1574x885 is about 0.82 of 1920x1080, cut to whole pixels. The
    // modifier is still 1 because OnlyOnSceneChange keeps its default here: the new size is
    // announced but not yet applied.
    EXPECT_EQ(label.text,
        "20 FPS - 20 Avg FPS\nResolution at next refresh: 1574x885\nOriginal resolution: 1920x1080\n"
        "Current res and modifier: 1920x1080 * 1");
    Engine::Application::SimulateScreen({});
}

TEST(DynamicResolution, JudgesOnlyPicturesOfTheWorldAndOfThePresentSize)
{
    Engine::Application::SimulateScreen(Engine::ScreenInfo{1000, 1000, {0, 0, 1000, 1000}});
    GameWorld world;
    auto& resolution = SceneObject::Create("Resolution").AddComponent<DynamicResolution>();
    resolution.OnlyOnSceneChange = false;
    resolution.InvokeRecursively = -1;
    SceneLoader::IsChangingScene() = true;
    world.SetFrameSeconds(0.1);
    world.Run(5s);
    EXPECT_EQ(Engine::RenderScale(), 1) << "Loading is slow.";
    SceneLoader::IsChangingScene() = false;
    world.SetFrameSeconds(0.05);
    world.Run(5s);
    EXPECT_LT(Engine::RenderScale(), 1);
    world.SetFrameSeconds(0.01);
    world.Run(6s);
    EXPECT_EQ(Engine::RenderScale(), 1) << "The slow pictures are long gone.";
    Engine::Application::SimulateScreen({});
}

TEST(DynamicResolution, DecidesNothingWhileSwitchedOff)
{
    GameWorld world;
    auto& resolution = SceneObject::Create("Resolution").AddComponent<DynamicResolution>();
    resolution.OnlyOnSceneChange = false;
    world.SetFrameSeconds(0.05);
    world.Run(1.5s);
    // The first test has its decision by 2.6 s at this frame rate, so switching off after 1.5 s
    // comes before one is made.
    resolution.SetEnabled(false);
    world.Run(3s);
    EXPECT_EQ(Engine::RenderScale(), 1);
}
