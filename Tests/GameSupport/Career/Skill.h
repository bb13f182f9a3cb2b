#pragma once

#include "Career/Pilot.h"

#include <memory>

// How one kind of job is done. It takes the world as it finds it, so that he can begin in the middle.
class Skill {
public:
    // For the mission that is live.
    static std::unique_ptr<Skill> Choose(Hands& hands, Pilot& pilot);

    Skill(Hands& hands, Pilot& pilot)
        : hands(hands)
        , pilot(pilot)
    {
    }
    virtual ~Skill() = default;

    // For one frame, while the arrow points at this place and not at a machine.
    virtual void Work(Vector3 goal) = 0;

protected:
    // The object of the live mission.
    static SceneObject& Mission();
    // The mission's own site, which need not stand below it.
    static SceneObject& Site();
    // For one frame. True once he sits in it.
    bool Board(const SceneObject& car);

    Hands& hands;
    Pilot& pilot;
};
