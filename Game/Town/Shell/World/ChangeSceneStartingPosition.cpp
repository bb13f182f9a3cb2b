/*
 * Puts the player in his place when a world starts, together with a vehicle he brings along. The
 * index asked for and the last world arrived in are kept per World, while the vehicle waits in a
 * static reference. The first marker to start uses up both requests; the others find the world
 * already arrived in and do nothing.
 */
#include "Game/Town/Shell/World/ChangeSceneStartingPosition.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Windows.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/World/PersistObject.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

#include <utility>

namespace {

struct Statics {
    int currentSceneStartingPositionIndex = -1;
    Ref<Scene> arrivedIn;
};

const SceneObject* FindMarker(const Scene& world, int index)
{
    for (const auto* marker : Scenes::FindAll<ChangeSceneStartingPosition>()) {
        // Another loaded world may have a marker with the same index, so the scene must match too.
        if (marker->startingPositionIndex == index && marker->Object().Scene() == &world)
            return &marker->Object();
    }
    return nullptr;
}

// The vehicle comes to where he stands, and belongs to this world from now on.
void SeatPlayer(VehicleDriver& vehicle, Scene& world)
{
    Destroy(vehicle.Object().GetComponent<PersistObject>());
    world.Adopt(vehicle.Object());
    const SceneObject& body = Player::Instance->Object();
    vehicle.SetPositionAndRotation(body.Position(), body.Rotation());
    // Comes after the move, so that the new place is the one recorded.
    vehicle.RecordStartingPosition();
    Player::Instance->SetInsideVehicle(vehicle);
}

} // namespace

int& ChangeSceneStartingPosition::CurrentSceneStartingPositionIndex()
{
    return World::Current().Room<Statics>().currentSceneStartingPositionIndex;
}

// The first marker of a world to start acts for all of them.
void ChangeSceneStartingPosition::OnStart()
{
    Statics& statics = World::Current().Room<Statics>();
    Scene& world = *Object().Scene();
    // Without a player the world is not noted as arrived in, so a later marker can still act.
    if (!Player::Instance || std::exchange(statics.arrivedIn, world) == &world)
        return;
    if (statics.currentSceneStartingPositionIndex != -1)
        ShowWindow(WindowKeys::MainMenu);
    // The request is cleared as it is read. If 3 was asked for and is not there, the marker with
    // -1 serves; without that one too, the player stays where he is.
    const SceneObject* marker = FindMarker(world, std::exchange(statics.currentSceneStartingPositionIndex, -1));
    if (!marker)
        marker = FindMarker(world, -1);
    if (marker)
        Player::Instance->SetPositionAndRotation(marker->Position(), marker->Rotation());
    // The vehicle takes its place from the player, so he must have been moved first.
    if (const Ref<VehicleDriver> vehicle = std::exchange(vehicleToMove, nullptr))
        SeatPlayer(*vehicle, world);
}

void DescribeChangeSceneStartingPosition(Engine::Types& types)
{
    types.Add<ChangeSceneStartingPosition>("ChangeSceneStartingPosition")
        .Base<Component>()
        .Field("startingPositionIndex", &ChangeSceneStartingPosition::startingPositionIndex);
}
