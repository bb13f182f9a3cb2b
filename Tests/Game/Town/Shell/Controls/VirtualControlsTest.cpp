/*
 * Works the on-screen controls with a simulated mouse and listens to the events they send. The
 * fixture builds a world, a canvas and one control area with a handle; a test adds the component
 * it wants to that area, then moves, presses and releases. These helpers run a frame after every
 * step, because the controls react during frames. The last two tests leave the area aside: one
 * clicks a box in the scene through a camera, the other reads touches through InputWrapper.
 */
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Input/Input.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Render/Camera.h"
#include "Engine/Store/Preferences.h"
#include "Game/Town/Shell/Controls/ColliderButton.h"
#include "Game/Town/Shell/Controls/InputWrapper.h"
#include "Game/Town/Shell/Controls/UIVirtualButton.h"
#include "Game/Town/Shell/Controls/UIVirtualJoystick.h"
#include "Game/Town/Shell/Controls/UIVirtualTouchZone.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Engine::Input;
using Engine::MouseButton;

namespace {

// A screen of 800 by 600 units with one control of 200 by 100 in its middle.
class VirtualControls : public testing::Test {
protected:
    VirtualControls()
    {
        Engine::Application::SimulateScreen(Engine::ScreenInfo{800, 600, {0, 0, 800, 600}});
        // The reference size equals the screen, so one canvas unit is one screen unit and the
        // tests can use the same numbers for both.
        canvas.referenceSize = {800, 600};
        SceneObject& object = SceneObject::Create("Control", &canvas.Object());
        object.AddComponent<Engine::Picture>();
        area = object.GetComponent<Engine::LayoutRect>();
        area->SetSizeDelta({200, 100});
        handle = SceneObject::Create("Handle", &object).AddComponent<Engine::LayoutRect>();
        Engine::Pointer::Open();
        world.RunFrames(1);
    }
    // The simulated screen is set through a static function and not in the world, so it has to be
    // taken back here for the tests that follow.
    ~VirtualControls() override { Engine::Application::SimulateScreen({}); }

    // Serves the joystick and the touch zone alike, as both have a container and a handle. Call it
    // once the constructor has made both rectangles.
    template<class T>
    T& AddStick()
    {
        T& control = area->Object().AddComponent<T>();
        control.containerRect = area;
        control.handleRect = handle;
        return control;
    }
    // From the middle of the screen.
    void MoveTo(Vector2 way)
    {
        // The control reaches 100 units to either side and 50 up and down, so {300, 0} is well
        // outside it.
        Input::MoveMouse(Vector2{400, 300} + way);
        world.RunFrames(1);
    }
    void Press()
    {
        Input::Press(MouseButton::Left);
        world.RunFrames(1);
    }
    void Release()
    {
        Input::Release(MouseButton::Left);
        world.RunFrames(1);
    }

    // Members are made in the order of their declaration: the world has to come before the canvas,
    // which is created in it.
    GameWorld world;
    Engine::Canvas& canvas = SceneObject::Create("Canvas").AddComponent<Engine::Canvas>();
    Ref<Engine::LayoutRect> area;
    Ref<Engine::LayoutRect> handle;
};

} // namespace

TEST_F(VirtualControls, JoystickMovesThePlayerAndLetsGo)
{
    SceneObject::Create("Input").AddComponent<GameInput>();
    auto& stick = AddStick<UIVirtualJoystick>();
    // The event calls the operation by its name on the object of GameInput, which therefore has to
    // exist before this line.
    stick.joystickOutputEvent.calls = {{.target = GameInput::Ins->Object(), .operation = "ChangelMoveInput"}};
    Vector3 output;
    const Subscription hearing = stick.joystickOutputEvent.Subscribe([&](Vector3 value) { output = value; });
    MoveTo({});
    Press();
    MoveTo({200, 0});
    // The way of 200 units is sent as 2.5, one for 80 units, and goes on past 1. The player's
    // direction is cut to length 1, and the handle stops 50 units from the middle.
    EXPECT_EQ(output, (Vector3{2.5f, 0, 0}));
    EXPECT_EQ(GameInput::Ins->moveDirection, (Vector2{1, 0}));
    EXPECT_EQ(handle->AnchoredPosition(), (Vector2{50, 0}));
    Release();
    EXPECT_EQ(GameInput::Ins->moveDirection, Vector2());
    EXPECT_EQ(handle->AnchoredPosition(), Vector2());

    MoveTo({});
    Press();
    MoveTo({0, 20});
    // Upwards 20 units already give 0.5, so 40 are a full push: the control is half as high as it
    // is wide.
    EXPECT_EQ(GameInput::Ins->moveDirection, (Vector2{0, 0.5f}));
    // Neither a release nor another frame follows, so switching off must itself send the zero, or
    // the player would walk on.
    canvas.Object().SetActive(false);
    EXPECT_EQ(GameInput::Ins->moveDirection, Vector2()) << "A window closed over the held stick.";
}

TEST_F(VirtualControls, JoystickShowsHowUntilItWasTouchedOnce)
{
    // Sets up a fresh stick and gives it half a second to begin its tutorial; it runs twice,
    // before and after the first touch.
    const auto start = [this] {
        auto& stick = AddStick<UIVirtualJoystick>();
        stick.showTutorialOnStart = true;
        stick.tutorialContent = {SceneObject::Create("Hand")};
        world.Run(0.5s);
        return Ref<UIVirtualJoystick>(stick);
    };
    const auto first = start();
    EXPECT_TRUE(first->tutorialContent[0]->IsActive());
    const Vector2 place = handle->AnchoredPosition();
    world.RunFrames(5);
    // Nobody touches the stick yet, so this motion of the handle comes from the tutorial.
    EXPECT_NE(handle->AnchoredPosition(), place);
    MoveTo({});
    Press();
    Release();
    world.Run(1s);
    EXPECT_FALSE(first->tutorialContent[0]->IsActive());
    EXPECT_EQ(handle->AnchoredPosition(), Vector2());
    EXPECT_EQ(Engine::Preferences::GetInt("Tutorial_UIVirtualJoystick_Completed"), 1);

    // The first stick has to go, since both would sit on the same object and move the same handle.
    // The second one then finds the stored mark and stays quiet.
    Engine::Destroy(first.Get());
    const auto next = start();
    EXPECT_FALSE(next->tutorialContent[0]->IsActive());
    EXPECT_EQ(handle->AnchoredPosition(), Vector2());
}

TEST_F(VirtualControls, TouchZoneTellsTheWayFromThePress)
{
    auto& zone = AddStick<UIVirtualTouchZone>();
    Vector3 output;
    const Subscription hearing = zone.touchZoneOutputEvent.Subscribe([&](Vector3 value) { output = value; });
    // The handle starts out active; the zone hides it when the world runs.
    world.RunFrames(1);
    EXPECT_FALSE(handle->Object().IsActive());
    MoveTo({20, 0});
    Press();
    EXPECT_TRUE(handle->Object().IsActive());
    MoveTo({20.5f, 0});
    // The press was at 20, not in the middle, so 20.5 is a way of 0.5. At 30 the way is 10 and is
    // cut to 1.
    EXPECT_NEAR(output.x, 0.5f, 0.001f);
    MoveTo({30, 0});
    EXPECT_NEAR(output.x, 1, 0.001f);
    Release();
    EXPECT_EQ(output, Vector3());
    EXPECT_FALSE(handle->Object().IsActive());
}

TEST_F(VirtualControls, ButtonTellsItsStateAndItsClicks)
{
    auto& button = area->Object().AddComponent<UIVirtualButton>();
    std::string heard;
    const Subscription state = button.buttonStateOutputEvent.Subscribe([&](bool held) { heard += held ? "+" : "-"; });
    const Subscription click = button.buttonClickOutputEvent.Subscribe([&] { heard += "!"; });
    MoveTo({});
    Press();
    Release();
    Press();
    // The second press is let go outside the area, which still reports the release but no click.
    MoveTo({300, 0});
    Release();
    EXPECT_EQ(heard, "+-!+-");
}

TEST_F(VirtualControls, ColliderButtonKnowsClicksFromLongPresses)
{
    // The canvas control covers the middle of the screen, just where the box will be pressed.
    canvas.Object().SetActive(false);
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetTag("MainCamera");
    eye.AddComponent<Engine::Camera>();
    SceneObject& box = SceneObject::Create("Box");
    box.SetPosition({0, 0, 5});
    box.AddComponent<Engine::BoxCollider>();
    auto& button = box.AddComponent<ColliderButton>();
    SceneObject& glow = SceneObject::Create("Glow");
    button.onDownObjects = {glow};
    std::string heard;
    const Subscription down = button.OnButtonDown.Subscribe([&] { heard += "+"; });
    const Subscription up = button.OnButtonUp.Subscribe([&] { heard += "-"; });
    const Subscription click = button.OnButtonUpAsButton.Subscribe([&] { heard += "!"; });
    struct Case {
        Vector2 from;
        Vector2 to;
        std::chrono::duration<double> held;
        float longest;
        const char* heard;
    };
    // A release off the box gives an up but no click. Holding for 0.6 s against a limit of 0.5
    // gives neither, while a limit of 0 means no limit. A press that starts beside the box is not
    // heard, even if it ends on it.
    for (const Case& test : {Case{{}, {}, 0.2s, 0.5f, "+-!"}, {{}, {300, 0}, 0.2s, 0.5f, "+-"},
             {{}, {}, 0.6s, 0.5f, "+"}, {{}, {}, 0.6s, 0, "+-!"}, {{300, 0}, {}, 0.2s, 0.5f, ""}}) {
        heard.clear();
        button.maxTimeToClick = test.longest;
        MoveTo(test.from);
        Press();
        EXPECT_EQ(glow.IsActive(), test.heard[0] != 0);
        world.Run(test.held);
        MoveTo(test.to);
        Release();
        EXPECT_EQ(heard, test.heard);
        // This holds for the overlong press too, although no up event was heard for it.
        EXPECT_FALSE(glow.IsActive());
    }
    heard.clear();
    MoveTo({});
    // The fixture's Press would run a frame; the plain call leaves press and release to the single
    // frame inside Release.
    Input::Press(MouseButton::Left);
    Release();
    EXPECT_EQ(heard, "+-!") << "A click within one frame.";
    EXPECT_FALSE(glow.IsActive());
}

TEST_F(VirtualControls, FingersStandForTheMouse)
{
    using enum Engine::TouchPhase;
    EXPECT_EQ(InputWrapper::GetAxis("Horizontal"), 0);
    EXPECT_EQ(InputWrapper::GetTouch(0).id, -1);
    Input::Press(Engine::Key::Left);
    Input::SetTouch(1, Began, {100, 100});
    Input::SetTouch(2, Began, {200, 100});
    world.RunFrames(1);
    EXPECT_EQ(InputWrapper::GetAxis("Horizontal"), -1);
    EXPECT_TRUE(InputWrapper::anyKeyDown());
    // Without an argument the left button is meant, and a finger that has just come down counts as
    // its press; the right button stays up.
    EXPECT_TRUE(InputWrapper::GetMouseButtonDown());
    EXPECT_FALSE(InputWrapper::GetMouseButtonDown(Engine::MouseButton::Right));
    EXPECT_EQ(InputWrapper::mousePosition(), (Vector2{100, 100}));
    // Two fingers have only just landed, so there is no earlier distance to compare with.
    EXPECT_EQ(InputWrapper::mouseScrollDelta(), Vector2());
    Input::SetTouch(2, Moved, {300, 100});
    world.RunFrames(1);
    // The fingers were 100 units apart and are now 200, which reads as a scroll of 1.
    EXPECT_NEAR(InputWrapper::mouseScrollDelta().y, 1, 0.001f);
    // Lets go of the arrow key and both fingers, and runs frames so that the world sees it before
    // it ends.
    Input::ReleaseAll();
    world.RunFrames(2);
}
