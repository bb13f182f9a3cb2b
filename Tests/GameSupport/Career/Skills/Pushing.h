#pragma once

#include "Career/Skill.h"

class ClearAreaController;
class ClearAreaMovingPart;

// Pushes one boulder after another into the pit: from behind it, straight on, and back.
class Pushing final : public Skill {
public:
    using Skill::Skill;

    void Work(Vector3 goal) override;

private:
    void Choose(const ClearAreaController& area);

    Ref<ClearAreaMovingPart> boulder;
    bool backsUp = true; // To get behind it.
    bool isBehindIt = false;
    double giveUpTime = 0;
};
