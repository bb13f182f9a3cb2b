#pragma once

#include "Career/Skill.h"

// Goes where the arrow points. Where that is a car, he takes it.
class Reaching final : public Skill {
public:
    using Skill::Skill;

    void Work(Vector3 goal) override;
};
