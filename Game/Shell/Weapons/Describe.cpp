/*
 * Registers the types of weapons, projectiles and their effects with the engine's type registry.
 */
#include "Engine/Types/Describe.h"

void DescribeShellWeapons(Engine::Types& types)
{
    DESCRIBE(DecalDestroyer);
    DESCRIBE(DroppedMoney);
    DESCRIBE(ExplosiveObject);
    DESCRIBE(GunEcho);
    DESCRIBE(Projectile);
    DESCRIBE(ProjectileImpact);
    DESCRIBE(StartingGun);
    DESCRIBE(Weapon);
    DESCRIBE(WeaponsController);
}
