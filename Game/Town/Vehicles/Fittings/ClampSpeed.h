#pragma once

#include "Game/Base/Names.h"

inline constexpr float KilometresPerHour = 3.6f; // In one metre a second.

// Slows a body that is faster, in its own direction.
void LimitSpeed(RigidBody& body, float kilometresPerHour);

// Keeps its object's body below a speed.
class ClampSpeed final : public Component {
public:
    void OnUpdate() override;

    float maxVelocityKMH = 60;
};
