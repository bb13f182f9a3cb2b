#pragma once

#include "Career/Skill.h"

// Rolls the lane from end to end.
class Rolling final : public Skill {
public:
    using Skill::Skill;

    void Work(Vector3 goal) override;

private:
    float end = -1; // Or 1, along the lane.
};
