#include "Engine/Application/Application.h"
#include "Engine/Input/Input.h"
#include "Engine/Names.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Shell/Character/Player.h"
#include "GameWorld.h"
#include "StoredPicture.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Engine::Input;
using Engine::MouseButton;

TEST(Picture, TownLooksAsStored)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    GameWorld world;
    Engine::Scenes::Load("Game");
    const auto look = [&](const char* name) {
        const auto picture = Engine::TakePicture();
        ASSERT_TRUE(picture);
        ExpectAsStored(*picture, name);
    };
    world.Run(3s);
    look("Town");

    SceneObject& stranger = *Engine::Scenes::FindObject("Edna");
    const Vector3 ahead = stranger.Forward().Flat().Normalized();
    Player::Instance->SetPositionAndRotation(stranger.Position() + ahead * 1.3f, Quaternion::LookRotation(-ahead));
    Input::Press(MouseButton::Left);
    world.Run(1.1s);
    look("TownFight");
    Input::Release(MouseButton::Left);

    Player::Instance->SetPositionAndRotation({30, 0.1f, 0}, Quaternion::Euler(0, 90, 0));
    Input::Press(MouseButton::Right);
    world.Run(1.5s);
    look("TownAim");
}
