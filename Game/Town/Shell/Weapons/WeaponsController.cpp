/*
 * Turns a direction into the bullets of one shot and keeps the time of the next. ShootBullet finds
 * a free muzzle, spawns each bullet, lets it pass through the shooter, gives it speed and damage,
 * and then sets the pause. CanShoot only compares that time with the clock, so the caller has to
 * ask it before each shot.
 */
#include "Game/Town/Shell/Weapons/WeaponsController.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Shell/Chance/RandomVector3.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Shell/Weapons/Projectile.h"
#include "Game/Town/Shell/Weapons/Weapon.h"

#include <algorithm>

void WeaponsController::OnWake()
{
    const auto* player = Object().GetComponent<Player>();
    // A Player component alone is not enough; its own flag decides whether shots count as the
    // player's.
    isPlayer = player && player->isPlayer;
}

void WeaponsController::ShootBullet(Vector3 shootingDirection)
{
    const Weapon* weapon = currentWeapon.Get();
    // Without a weapon or a template no pause is set either.
    if (!weapon || !weapon->WeaponBulletTemplate)
        return;
    // A barrel that reaches through a thin wall, or into somebody, still shoots from this side.
    const Vector3 chest = Object().Position() + Vector3::Up() * ChestHeight;
    Vector3 muzzle = weapon->Muzzle();
    // The ray runs from the chest to the muzzle. If it meets something half a metre away, the
    // bullets begin at 0.45 metres, just short of it.
    if (const auto wall = Physics::Raycast(chest, muzzle - chest, Distance(chest, muzzle),
            LayerMask::Of(
                {Layers::Default, GameLayers::Player, GameLayers::Bot, GameLayers::Vehicles, GameLayers::Vehicle}),
            Triggers::Ignore))
        muzzle = Lerp(chest, wall->point, 0.9f);
    // A spread of 0.5 turns each bullet by between -0.5 and 0.5 degrees on each axis.
    const RandomVector3 spread{Vector3::One() * -weapon->BulletSpread, Vector3::One() * weapon->BulletSpread};
    for (int i = 0; i < weapon->bulletPerShot; i++) {
        const Vector3 direction = Quaternion::Euler(spread.Random()) * shootingDirection;
        SceneObject& bullet =
            SpawnFor(*this, *weapon->WeaponBulletTemplate, muzzle, Quaternion::LookRotation(direction));
        // Must come before the bullet moves: it starts close to the shooter, and its one hit would
        // otherwise be spent on him.
        SetCollisions(true, &Object(), &bullet);
        if (auto* body = bullet.GetComponent<RigidBody>())
            body->SetVelocity(direction * weapon->BulletSpeed);
        if (auto* projectile = bullet.GetComponent<Projectile>()) {
            projectile->fromPlayer = isPlayer;
            // Replaces the projectile's own default. A damage of 10 with a multiplier of 1.5
            // becomes 15 for the player and stays 10 for others.
            projectile->Damage = weapon->damage * (isPlayer ? Player::PowerMultiplier() : 1);
        }
        if (weapon->CartridgeEjectTemplate && weapon->CartridgeEjectEffectSpawnPoint)
            SpawnFor(*this, *weapon->CartridgeEjectTemplate, weapon->CartridgeEjectEffectSpawnPoint->Position(),
                weapon->CartridgeEjectEffectSpawnPoint->Rotation());
    }
    // Counted from when the last pause was over, not from the frame that noticed it: the rate is the same at any frame
    // rate.
    lastTimeShoot = std::max(lastTimeShoot, Clock::Time() - Clock::FrameTime())
        + Random::Range(weapon->shootingMinInterval, weapon->shootingMaxInterval);
}

void WeaponsController::ShowWeapons(bool areShown)
{
    // Inactive weapons are included, so one drawn later follows the same setting. Only renderers
    // are switched; the objects stay as active as they were.
    for (const Weapon* weapon : Object().GetComponentsInChildren<Weapon>(true)) {
        for (Renderer* renderer : weapon->Object().GetComponentsInChildren<Renderer>(true))
            renderer->SetEnabled(areShown);
    }
}

void WeaponsController::SetCollisions(bool ignoreCollision, const SceneObject* one, const SceneObject* other)
{
    if (!one || !other)
        return;
    const auto others = other->GetComponentsInChildren<Collider>(true);
    // Each pair is set by itself: 3 colliders against 2 make 6 calls. Colliders added to either
    // tree later are not covered.
    for (Collider* collider : one->GetComponentsInChildren<Collider>(true)) {
        for (Collider* met : others)
            ignoreCollision ? Physics::Ignore(*collider, *met) : Physics::StopIgnoring(*collider, *met);
    }
}

void DescribeWeaponsController(Engine::Types& types)
{
    types.Add<WeaponsController>("WeaponsController")
        .Base<Component>()
        .Field("weaponsParent", &WeaponsController::weaponsParent)
        .Field("meleeWeaponParent", &WeaponsController::meleeWeaponParent)
        .Field("currentWeapon", &WeaponsController::currentWeapon);
}
