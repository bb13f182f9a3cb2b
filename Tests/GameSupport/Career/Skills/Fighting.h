#pragma once

#include "Career/Skill.h"

#include <vector>

class Health;

// Fells the guards, the nearest first: with his gun where he has one and it is no fist fight. Then he goes on to the
// goal.
class Fighting final : public Skill {
public:
    using Skill::Skill;

    void Work(Vector3 goal) override;

private:
    // Who still stands, the nearest first.
    static std::vector<const Health*> Enemies();
    void Box(const std::vector<const Health*>& enemies);
    void Shoot(const Health& target);

    float enemyHealth = 0;
    double lastHit = 0; // Or when he raised the gun.
    double advancesUntil = 0;
    double lastSafe = 0; // From fists.
    double stepsBackUntil = 0;
};
