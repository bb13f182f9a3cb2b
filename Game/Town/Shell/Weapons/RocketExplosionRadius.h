#pragma once

#include "Game/Town/Shell/Weapons/Projectile.h"

// The blast that a rocket leaves: a trigger that strikes once.
class RocketExplosionRadius final : public Component {
public:
    void OnTriggerStay(Collider& other) override;

    float radius = 10;
    AttackType attackType = AttackType::Rockets;

private:
    bool isSpent = false;
};
