/*
 * Keeps one flag that each reported contact overwrites, true when the touching object itself
 * carries a Player component.
 */
#include "Game/Front/Multiplayer/Host/PlayerSpawnPoint.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Player.h"

void PlayerSpawnPoint::OnTriggerStay(Engine::Collider& other)
{
    isPlayerInTrigger = other.Object().GetComponent<Player>() != nullptr;
}

void DescribePlayerSpawnPoint(Engine::Types& types)
{
    types.Add<PlayerSpawnPoint>("PlayerSpawnPoint").Base<Component>();
}
