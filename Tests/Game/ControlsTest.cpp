/*
 * Feeds raw mouse and key input to a running game and reads, a few frames later, what the camera
 * controller and GameInput made of it.
 */
#include "Engine/Input/Input.h"
#include "Game/Shell/Character/ThirdPersonController.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(DesktopControls, MouseTurnsTheViewAlikeAtAnyFrameRate)
{
    for (const double framesPerSecond : {30, 144}) {
        GameWorld world("Game");
        world.Run(2s);
        world.SetFrameSeconds(1 / framesPerSecond);
        world.RunFrames(2);
        Engine::Input::MoveMouseBy({100, 0});
        world.RunFrames(3);
        // 100 units of mouse travel are 15 degrees at both rates. A turn scaled by frame time
        // would come out 4.8 times larger at 30 frames than at 144.
        EXPECT_NEAR(Player::Instance->thirdPersonController->LookYaw(), 15, 0.1f) << framesPerSecond;
    }
}

TEST(DesktopControls, LetsGoOfEverythingInTheBackground)
{
    GameWorld world("Game");
    world.Run(2s);
    Engine::Input::Press(Engine::Key::W);
    Engine::Input::Press(Engine::MouseButton::Left);
    Engine::Input::Press(Engine::MouseButton::Right);
    world.RunFrames(3);
    EXPECT_EQ(GameInput::Ins->moveDirection, Vector2(0, 1));
    EXPECT_TRUE(GameInput::Ins->aim);
    int stops = 0;
    const Subscription subscription = GameInput::OnStopShootingEvent.Subscribe([&] { stops++; });
    // No key or button is released here, so the stop and its single event must come from the loss
    // of focus alone.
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
