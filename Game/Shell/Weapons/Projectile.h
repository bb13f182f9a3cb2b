#pragma once

#include "Game/Names.h"
#include "Game/Shell/Character/Health.h"

class VehicleHealth;

// Takes 100 from every character and 50 from every car within so many metres, and throws the fallen.
void Blast(Vector3 center, float radius, AttackType attackType);

// Something shot that flies as a body, hurts the first character or car it meets and stops there.
class Projectile : public Component {
public:
    void TakeDamage(Health& health, float damage, bool isFromPlayer) const;
    // It counts as one bullet.
    static void TakeDamageVehicle(VehicleHealth& health, float damage, bool fromPlayer);

    void OnWake() override;
    void OnContactBegin(const Engine::Contact& contact) override;

    float Damage = 20; // Set by the shooter.
    AttackType attackType = AttackType::Minigun;
    bool fromPlayer = false;
    Ref<SceneObject> commonHitEffect; // Where it meets anything but a character.
    Ref<SceneObject> gunfireEffect;   // A child that stays at the muzzle.

protected:
    virtual void OnCollided(SceneObject&) { }

private:
    bool hasHit = false;
};

// The bullet of an ordinary gun. Barrels explode under these.
class NetworkBullet final : public Projectile { };

// A rocket: everyone near its end is hurt, at once and again by the blast that it leaves.
class NetworkRocket final : public Projectile {
public:
    Ref<SceneObject> ExplosionDamage; // A sleeping child with a RocketExplosionRadius.
    float Radius = 5;

protected:
    void OnCollided(SceneObject& met) override;
};

// The blast that a rocket leaves: a trigger that strikes once.
class RocketExplosionRadius final : public Component {
public:
    void OnTriggerStay(Collider& other) override;

    float radius = 10;
    AttackType attackType = AttackType::Rockets;

private:
    bool isSpent = false;
};
