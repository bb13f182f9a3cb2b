#pragma once

#include "Career/Skill.h"

// Drives where the arrow points, and stands while the load grows or shrinks.
class Hauling final : public Skill {
public:
    using Skill::Skill;

    void Work(Vector3 goal) override;

private:
    float load = 0;
    double standsUntil = 0;
};
