#pragma once

#include "Career/Skill.h"

// Drives to and fro over a heap.
class Levelling final : public Skill {
public:
    using Skill::Skill;

    void Work(Vector3 goal) override;

private:
    int gear = 1; // Or -1, backwards.
};
