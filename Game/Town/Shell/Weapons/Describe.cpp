/*
 * Registers the shell's weapon components with the engine's types in one call; a component added
 * to this folder needs its own line here.
 */
#include "Engine/Types/Describe.h"

void DescribeShellWeapons(Engine::Types& types)
{
    DESCRIBE(DecalDestroyer);
    DESCRIBE(Pickup);
    DESCRIBE(DroppedMoney);
    DESCRIBE(DroppedRubin);
    DESCRIBE(ExplosiveObject);
    DESCRIBE(GunEcho);
    DESCRIBE(Projectile);
    DESCRIBE(NetworkBullet);
    DESCRIBE(NetworkRocket);
    DESCRIBE(RocketExplosionRadius);
    DESCRIBE(ProjectileImpact);
    DESCRIBE(Weapon);
    DESCRIBE(WeaponsController);
}
