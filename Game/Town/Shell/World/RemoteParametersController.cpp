/*
 * Keeps two density numbers in the current world's room, 10 each until somebody sets them, and
 * hands them out as references, so callers need no component. The component itself gathers the
 * SpawnNPC objects of the scenes once, at its start.
 */
#include "Game/Town/Shell/World/RemoteParametersController.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Town/People/Spawners/SpawnNPC.h"

namespace {

struct Statics {
    int pedestriansDensity = 10;
    int vehiclesDensity = 10;
};

} // namespace

int& RemoteParametersController::PedestriansDensity()
{
    return Engine::World::Current().Room<Statics>().pedestriansDensity;
}

int& RemoteParametersController::VehiclesDensity()
{
    return Engine::World::Current().Room<Statics>().vehiclesDensity;
}

void RemoteParametersController::OnStart()
{
    const auto spawners = Scenes::FindAll<SpawnNPC>();
    pedestrians.assign(spawners.begin(), spawners.end());
}

void DescribeRemoteParametersController(Engine::Types& types)
{
    types.Add<RemoteParametersController>("RemoteParametersController").Base<Component>();
}
