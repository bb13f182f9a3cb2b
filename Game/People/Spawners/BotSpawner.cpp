/*
 * Spawns one character at this object's place, gives it its targets and initializes it. OnUpdate
 * tries until spawnedBot is set, so a prefab assigned late is still used.
 */
#include "Game/People/Spawners/BotSpawner.h"

#include "Engine/Types/Types.h"
#include "Game/People/AIWaypointSystem.h"
#include "Game/People/PlayerAI.h"
#include "Game/Shell/Placement/Spawn.h"
#include "Game/Vehicles/Seats/VehicleSync.h"

void BotSpawner::OnUpdate()
{
    // The test for PlayerAI comes before spawning because the new character's component is used
    // below without a check.
    if (spawnedBot || !playerPrefab || !playerPrefab->GetComponent<PlayerAI>())
        return;
    spawnedBot = SpawnFor(*this, *playerPrefab, Object().Position(), Object().Rotation()).GetComponent<PlayerAI>();
    if (targetedVehicle)
        spawnedBot->targetedVehicle = targetedVehicle;
    if (targetedWaypoint)
        spawnedBot->targetedWaypoint = targetedWaypoint;
    // Comes last, so that the targets are in place when it runs. A target left empty here leaves
    // the prefab's own value.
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
