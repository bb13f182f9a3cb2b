/*
 * Feeds keys, mouse buttons and mouse motion into the engine's input and checks what reaches
 * GameInput and the player's view. Input is seen by the frames that run after it, so the tests
 * press first, then run frames, then look. Two tests also write to GameInput directly, to check
 * that idle keys do not overwrite what another source has set.
 */
#include "Engine/Canvas/Controls/TextField.h"
#include "Engine/Input/Input.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(DesktopControls, MouseTurnsTheViewAlikeAtAnyFrameRate)
{
    for (const double framesPerSecond : {30, 144}) {
        GameWorld world("SmallGame");
        world.Run(2s);
        world.SetFrameSeconds(1 / framesPerSecond);
        world.RunFrames(2);
        Engine::Input::Press(Engine::MouseButton::Left);
        world.RunFrames(1);
        Engine::Input::MoveMouseBy({100, 0});
        world.RunFrames(3);
        // 100 units of mouse motion make 15 degrees, or 0.15 for one unit. A turn scaled by the
        // frame time would come out differently at 30 and at 144 frames.
        EXPECT_NEAR(Player::Instance->thirdPersonController->LookYaw(), 15, 0.1f) << framesPerSecond;
    }
}

TEST(DesktopControls, LetsGoOfEverythingInTheBackground)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    Engine::Input::Press(Engine::Key::W);
    Engine::Input::Press(Engine::Key::Space);
    Engine::Input::Press(Engine::MouseButton::Right);
    world.RunFrames(3);
    EXPECT_EQ(GameInput::Ins->moveDirection, Vector2(0, 1));
    EXPECT_TRUE(GameInput::Ins->aim);
    int stops = 0;
    const Subscription subscription = GameInput::OnStopShootingEvent().Subscribe([&] { stops++; });
    // Nothing is released here: losing the focus alone has to end the walk and the held Space, and
    // to report the end of shooting exactly once.
    Engine::World::Current().Focus(false);
    world.RunFrames(3);
    EXPECT_FALSE(GameInput::Ins->isMovingInput());
    EXPECT_FALSE(GameInput::Ins->isBeatButtonHold);
    EXPECT_EQ(stops, 1);
    // From now on whatever else writes the controls is left alone.
    GameInput::Ins->ChangelMoveInput({1, 0});
    world.RunFrames(3);
    EXPECT_EQ(GameInput::Ins->moveDirection, Vector2(1, 0));
}

TEST(DesktopControls, LeavesTheControlsOnTheScreenAlone)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    GameInput& input = *GameInput::Ins;
    input.ChangelMoveInput({1, 0});
    input.ChangelAimInput(true);
    // Several frames run with no key down, because controls that wrote their idle state in every
    // frame would wipe both values.
    world.RunFrames(3);
    EXPECT_EQ(input.moveDirection, Vector2(1, 0));
    EXPECT_TRUE(input.aim);
}

TEST(DesktopControls, HearsAPressThatIsShorterThanAFrame)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    for (const Engine::Key key : {Engine::Key::Space, Engine::Key::W}) {
        Engine::Input::Press(key);
        Engine::Input::Release(key);
    }
    // Both keys are up again before this frame starts, yet they count as held during it and are
    // gone in the next.
    world.RunFrames(1);
    EXPECT_TRUE(GameInput::Ins->isBeatButtonHold && GameInput::Ins->isMovingInput());
    world.RunFrames(1);
    EXPECT_FALSE(GameInput::Ins->isBeatButtonHold || GameInput::Ins->isMovingInput());
}

TEST(DesktopControls, StandsStillWhileATextIsTyped)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    auto& field = SceneObject::Create("Name").AddComponent<Engine::TextField>();
    field.BeginEdit();
    Engine::Input::Press(Engine::Key::W);
    world.RunFrames(2);
    EXPECT_FALSE(GameInput::Ins->isMovingInput());
    // W has been down all the time, so he sets off once the editing ends, without a new press.
    field.EndEdit();
    world.RunFrames(2);
    EXPECT_TRUE(GameInput::Ins->isMovingInput());
}
