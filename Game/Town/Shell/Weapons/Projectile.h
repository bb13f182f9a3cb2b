#pragma once

#include "Game/Base/Names.h"
#include "Game/Town/Shell/Character/Health.h"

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
