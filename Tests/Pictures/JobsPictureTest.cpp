/*
 * Draws three job sites of one running world and compares them with the pictures stored under
 * Jobs/. Board puts the player into a machine at a given place, the world runs on, and ExpectView
 * turns the game camera to the site and takes the picture. The steps share the world, so a later
 * picture can hold what earlier steps left behind, and their order matters.
 */
#include "Engine/Application/Application.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Render/Screenshot.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "GameWorld.h"
#include "StoredPicture.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

VehicleDriver& Board(const char* machine, Vector3 place)
{
    // The object and its VehicleDriver must both be in the scene, as neither pointer is checked.
    auto& vehicle = *Scenes::FindObject(machine)->GetComponent<VehicleDriver>();
    vehicle.SetPositionAndRotation(place, {});
    Player::Instance->SetInsideVehicle(vehicle);
    return vehicle;
}

void ExpectView(const char* name, Vector3 position, Vector3 target)
{
    // Nothing here turns the follow script on again, so it stays off after the first view and the
    // pose set below holds.
    CameraFollow::Ins->SetEnabled(false);
    SceneObject& camera = CameraFollow::Ins->Object();
    camera.SetPosition(position);
    camera.LookAt(target);
    camera.GetComponent<Camera>()->fieldOfView = 40;
    // Done last, with no frame run before the picture, so that no emitter has time to add new
    // particles.
    for (ParticleEmitter* emitter : Scenes::FindAll<ParticleEmitter>())
        emitter->Clear();
    const auto picture = Engine::TakePicture();
    ASSERT_TRUE(picture);
    ExpectAsStored(*picture, std::string("Jobs/") + name);
}

} // namespace

// At rest and without smoke, which would change with every use of chance elsewhere.
TEST(Picture, JobSitesLookAsStored)
{
    const Engine::Application application({.isHeadless = true, .drawsHeadless = true});
    GameWorld world("Samples/Jobs");
    world.Run(1s);
    HideWindow<GameplayWindow>();

    TransportingVehicleController& hold = *Board("Tipper", {-17.5f, 0, -32}).transportingVehicleController;
    hold.LoadCargo(CargoKinds::Rubble, hold.MaxCargoSize());
    world.Run(1s);
    ExpectView("Shredder", {-2, 10, -22}, {-13, 1, -41});

    Board("Bulldozer Caterpillar", {26, 1.6f, -44});
    world.Run(3s);
    ExpectView("GroundJobs", {40, 7, -26}, {24, 1, -50});

    Board("Hauler", {-42, 0, -5.5f}).transportingVehicleController->cargoLoadedSize = 10;
    world.Run(14s);
    ExpectView("HalfBuiltHouse", {-58, 9, -14}, {-42, 1.5f, 3});
}
