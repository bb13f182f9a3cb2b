/*
 * Clicks through the windows of Samples/Windows with a simulated mouse and compares four states
 * with the pictures under Windows/. The fixture launches the sample, Click finds a button in the
 * focused window and lets time pass, and Expect takes the picture. The steps build on one another:
 * each path must exist in the window that has the focus at that moment.
 */
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Engine/Application/Application.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "Engine/Render/Screenshot.h"
#include "GameWorld.h"
#include "StoredPicture.h"
#include "UI/Windows/Window.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Engine::Input;

namespace {

struct WindowsPicture : testing::Test {
    WindowsPicture()
    {
        world.Launch("Samples/Windows");
        world.Run(0.5s);
    }
    // Runs before the world and the application are destroyed, and takes back the simulated
    // screen.
    ~WindowsPicture() override { Engine::Display::SimulateScreen({}); }

    // With the mouse, on something in the window that has the focus.
    void Click(const std::string& path)
    {
        // There must be a focused window of this type; the cast throws std::bad_cast on another.
        const auto& window = dynamic_cast<Halvern::UI::Window&>(*Core::UI()->GetCurrentFocusedWindow());
        const Engine::SceneObject* button = window.Object().Find("Card/" + path);
        ASSERT_TRUE(button) << path << " in " << window.Key();
        Input::MoveMouse({button->Position().x, button->Position().y});
        Input::Press(Engine::MouseButton::Left);
        Input::Release(Engine::MouseButton::Left);
        world.Run(0.7s);
    }
    void Expect(const std::string& name)
    {
        const auto picture = Engine::TakePicture();
        ASSERT_TRUE(picture);
        ExpectAsStored(*picture, "Windows/" + name);
    }

    // Declared before the world, so it is made first and destroyed last.
    const Engine::Application application{{.isHeadless = true, .drawsHeadless = true}};
    GameWorld world;
};

} // namespace

TEST_F(WindowsPicture, TheSampleLooksAsStoredInThreeScripts)
{
    Expect("English");
    Click("Buttons/Language");
    Click("List/ChineseSimplified");
    Expect("Chinese");

    // The list is still the focused window after the first choice; Escape then leaves it, so that
    // the later clicks reach the buttons.
    Click("List/Arabic");
    Input::Press(Engine::Key::Escape);
    Input::Release(Engine::Key::Escape);
    Engine::Display::SimulateScreen(Engine::ScreenInfo{960, 432, {40, 0, 920, 432}});
    world.Run(0.7s);
    Expect("Arabic");

    Click("Buttons/Ask");
    Click("Buttons/Second");
    Expect("Dialogs");
}
