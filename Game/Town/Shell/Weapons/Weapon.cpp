/*
 * Keeps the figures and scene references of one weapon and makes them known to the engine by name.
 * The weapon does not fire by itself: WeaponsController reads the template, speed, spread, damage
 * and pauses from here at each shot and asks Muzzle where the bullets begin.
 */
#include "Game/Town/Shell/Weapons/Weapon.h"

#include "Engine/Types/Types.h"

// Gives a position in the world, read anew at each call, so it follows the weapon as the hand
// moves.
Vector3 Weapon::Muzzle() const
{
    return CurrentWeaponBulletSpawnPoint ? CurrentWeaponBulletSpawnPoint->Position() : Object().Position();
}

void DescribeWeapon(Engine::Types& types)
{
    // Whether he is aiming is left out, as it is a state of play and not a setting of the weapon.
    types.Add<Weapon>("Weapon")
        .Base<Component>()
        .Field("shootingWeapon", &Weapon::shootingWeapon)
        .Field("isSwung", &Weapon::isSwung)
        .Field("damage", &Weapon::damage)
        .Field("bulletPerShot", &Weapon::bulletPerShot)
        .Field("shootingMinInterval", &Weapon::shootingMinInterval)
        .Field("shootingMaxInterval", &Weapon::shootingMaxInterval)
        .Field("BulletSpread", &Weapon::BulletSpread)
        .Field("BulletSpeed", &Weapon::BulletSpeed)
        .Field("WeaponBulletTemplate", &Weapon::WeaponBulletTemplate)
        .Field("CurrentWeaponBulletSpawnPoint", &Weapon::CurrentWeaponBulletSpawnPoint)
        .Field("CartridgeEjectTemplate", &Weapon::CartridgeEjectTemplate)
        .Field("CartridgeEjectEffectSpawnPoint", &Weapon::CartridgeEjectEffectSpawnPoint)
        .Field("Crosshair", &Weapon::Crosshair)
        .Field("LeftHandPosition", &Weapon::LeftHandPosition)
        .Field("LeftHandRotation", &Weapon::LeftHandRotation)
        .Field("aimParentLocalTarget", &Weapon::aimParentLocalTarget)
        .Field("normalSensitivity", &Weapon::normalSensitivity)
        .Field("aimSensitivity", &Weapon::aimSensitivity)
        .Field("WeaponIdleTriggerName", &Weapon::WeaponIdleTriggerName)
        .Field("WeaponAimTriggerName", &Weapon::WeaponAimTriggerName)
        .Field("WeaponShootAnimationName", &Weapon::WeaponShootAnimationName)
        .Field("WeaponShootAnimationLength", &Weapon::WeaponShootAnimationLength);
}
