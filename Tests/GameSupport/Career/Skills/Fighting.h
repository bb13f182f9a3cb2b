#pragma once

#include "Career/Skill.h"

class Health;

// Fells the guards, the nearest first: with his gun where he has one and it is no fist fight. Then he goes on to the
// goal.
class Fighting final : public Skill {
public:
    using Skill::Skill;

    void Work(Vector3 goal) override;

private:
    static const Health* NearestEnemy();
    void Box(const SceneObject& enemy);
    void Shoot(const Health& target);

    float enemyHealth = 0;
    double lastHit = 0; // Or when he raised the gun.
    double advancesUntil = 0;
};
