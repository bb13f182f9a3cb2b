/*
 * Each update either looks after the bot in spawnedBot or, once that reference is empty, spawns
 * the next one from the prefab. A dead bot is given a DestroyByDistance, and when that removes him
 * the reference empties and the cycle starts again.
 */
#include "Game/Town/People/Spawners/BotSpawner.h"

#include "Engine/Types/Types.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Shell/Proximity/DestroyByDistance.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

void BotSpawner::OnUpdate()
{
    if (spawnedBot)
        return ClearAwayTheDead();
    // Tested on the prefab, because the PlayerAI of the spawned copy is used below without a
    // check.
    if (!playerPrefab || !playerPrefab->GetComponent<PlayerAI>())
        return;
    spawnedBot = SpawnFor(*this, *playerPrefab, Object().Position(), Object().Rotation()).GetComponent<PlayerAI>();
    if (targetedVehicle)
        spawnedBot->targetedVehicle = targetedVehicle;
    if (targetedWaypoint)
        spawnedBot->targetedWaypoint = targetedWaypoint;
    // Comes last, so that the targets are already in place when it runs.
    spawnedBot->Initializing();
}

// Out of the player's sight.
void BotSpawner::ClearAwayTheDead() const
{
    SceneObject& body = spawnedBot->Object();
    const auto* health = body.GetComponent<Health>();
    // This runs on every update while he lies there, so the last test keeps a second component
    // from being added.
    if (health && health->isDeath && !body.GetComponent<DestroyByDistance>())
        body.AddComponent<DestroyByDistance>();
}

void DescribeBotSpawner(Engine::Types& types)
{
    types.Add<BotSpawner>("BotSpawner")
        .Base<Component>()
        .Field("_playerPrefab", &BotSpawner::playerPrefab)
        .Field("_targetedVehicle", &BotSpawner::targetedVehicle)
        .Field("_targetedWaypoint", &BotSpawner::targetedWaypoint);
}
