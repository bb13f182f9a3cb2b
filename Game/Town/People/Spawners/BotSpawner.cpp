#include "Game/Town/People/Spawners/BotSpawner.h"

#include "Engine/Types/Types.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

void BotSpawner::OnUpdate()
{
    if (spawnedBot || !playerPrefab || !playerPrefab->GetComponent<PlayerAI>())
        return;
    spawnedBot = SpawnFor(*this, *playerPrefab, Object().Position(), Object().Rotation()).GetComponent<PlayerAI>();
    if (targetedVehicle)
        spawnedBot->targetedVehicle = targetedVehicle;
    if (targetedWaypoint)
        spawnedBot->targetedWaypoint = targetedWaypoint;
    spawnedBot->Initializing();
}

void DescribeBotSpawner(Engine::Types& types)
{
    types.Add<BotSpawner>("BotSpawner")
        .Base<Component>()
        .Field("_playerPrefab", &BotSpawner::playerPrefab)
        .Field("_targetedVehicle", &BotSpawner::targetedVehicle)
        .Field("_targetedWaypoint", &BotSpawner::targetedWaypoint);
}
