/*
 * Loads a sample scene of cars, looks at it through a camera of its own and compares the result
 * with a stored picture. Position, angle and running time are fixed, as a change to one of them
 * would change the picture.
 */
#include "Engine/Application/Application.h"
#include "Engine/CameraRig/VirtualCamera.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "GameWorld.h"
#include "StoredPicture.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(Picture, CarsLookAsStored)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    GameWorld world("Samples/Cars");
    SceneObject& eye = SceneObject::Create("Eye");
    eye.SetPosition({-8.5f, 2.8f, 7.5f});
    eye.LookAt({0, 0.4f, 0});
    auto& camera = eye.AddComponent<Engine::VirtualCamera>();
    camera.priority = 100;
    camera.fieldOfView = 42;
    world.RunFrames(1);
    // The game's own controls would otherwise cover the cars.
    HideWindow<GameplayWindow>();
    world.Run(0.98s);
    const auto picture = Engine::TakePicture();
    ASSERT_TRUE(picture);
    ExpectAsStored(*picture, "Vehicles/Cars");
}
