/*
 * Registers NetworkBullet as a Projectile without fields of its own.
 */
#include "Game/Town/Shell/Weapons/NetworkBullet.h"

#include "Engine/Types/Types.h"

void DescribeNetworkBullet(Engine::Types& types)
{
    types.Add<NetworkBullet>("NetworkBullet").Base<Projectile>();
}
