#pragma once

#include "Game/Missions/Ground/BulldozerObject.h"

// A tree. What comes loose is light, and withers.
class BulldozerTreaDemolition final : public BulldozerObject {
public:
    void Configure(float time) override;
    void EnableRigidbodyDynamics(RigidBody& body) override;
};
