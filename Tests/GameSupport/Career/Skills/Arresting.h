#pragma once

#include "Career/Skill.h"

class PlayerInteraction;

// Drags the suspect out of his car, and handcuffs him.
class Arresting final : public Skill {
public:
    // Whom the live mission wants in handcuffs, or none.
    static const PlayerInteraction* Suspect();

    using Skill::Skill;

    void Work(Vector3 goal) override;
};
