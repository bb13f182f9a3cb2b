/*
 * Puts the player into one machine of Samples/Machines, turns the game camera to the whole row and
 * compares the picture with the stored Vehicles/Machines.
 */
#include "Engine/Application/Application.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "GameWorld.h"
#include "StoredPicture.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(Picture, MachinesLookAsStored)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    GameWorld world("Samples/Machines");
    world.Run(1s);
    Player::Instance->SetInsideVehicle(*VehiclesController::Instance->GetVehicleDriver("Skid Steer"));
    HideWindow<GameplayWindow>();
    Scenes::FindObject("Garage")->SetActive(false); // The cars for sale, however many there are.
    // Must be off before the camera is placed: the world runs for another second below, and the
    // follow script could move the camera in that time.
    CameraFollow::Ins->SetEnabled(false);
    SceneObject& camera = CameraFollow::Ins->Object();
    camera.SetPosition({-17, 9, 19});
    camera.LookAt({-3.2f, 0.5f, 0});
    camera.GetComponent<Camera>()->fieldOfView = 38;
    world.Run(1s);
    const auto picture = Engine::TakePicture();
    ASSERT_TRUE(picture);
    ExpectAsStored(*picture, "Vehicles/Machines");
}
