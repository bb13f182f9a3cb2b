#pragma once

#include "Career/Skill.h"

#include <deque>

class MissionGenericRacing;

// Takes his car, buys the turbo that he needs if he can, and drives the rivals' line, slower in bends.
class Racing final : public Skill {
public:
    Racing(Hands& hands, Pilot& pilot, MissionGenericRacing& race);

    // What the turbo for the next race costs; 0 when he has it.
    static int TurboPrice();

    void Work(Vector3 goal) override;

private:
    float SafeSpeed() const;
    bool BuyTurbo();

    Ref<MissionGenericRacing> race;
    std::deque<Vector3> line;
};
