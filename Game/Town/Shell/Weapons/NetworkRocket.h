#pragma once

#include "Game/Town/Shell/Weapons/Projectile.h"

// A rocket: everyone near its end is hurt, at once and again by the blast that it leaves.
class NetworkRocket final : public Projectile {
public:
    Ref<SceneObject> ExplosionDamage; // A sleeping child with a RocketExplosionRadius.
    float Radius = 5;

protected:
    void OnCollided(SceneObject& met) override;
};
