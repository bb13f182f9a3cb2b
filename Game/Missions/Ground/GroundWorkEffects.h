#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Dust and noise at the tool of the machine that works in the trigger on this object.
class GroundWorkEffects final : public Component {
public:
    enum class Machine { Bulldozer, Roller };

    void OnTriggerStay(Collider& other) override;
    void OnUpdate() override;

    Machine machine = Machine::Bulldozer;
    Ref<SceneObject> follower; // Is kept at the machine's origin and carries the effects.
    std::vector<Ref<ParticleEmitter>> particles;
    Ref<AudioSource> noise; // A loop.

private:
    Ref<RigidBody> worker;
    float secondsLeft = 0; // For which it still counts as working.
};
