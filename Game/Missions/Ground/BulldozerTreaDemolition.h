#pragma once

#include "Game/Missions/Ground/BulldozerObject.h"

// A tree, which falls with the last of its crown. What comes loose is light, and withers.
class BulldozerTreaDemolition final : public BulldozerObject {
public:
    void Configure(float time) override;
    void HitByBulldozer(SceneObject& other, float dps) override;
    void EnableRigidbodyDynamics(RigidBody& body) override;
};
