#pragma once

#include "Game/Base/Names.h"

// Carries along the loose bodies that touch the collider on its object.
class ConveyorBeltPhysics final : public Component {
public:
    // Of unit length, or zero.
    Vector3 WorldDir() const { return (Object().Rotation() * localDirection).Normalized(); }
    // Makes its collider solid.
    void Reset();

    void OnContactStay(const Contact& contact) override;

    float speed = 3; // Metres a second.
    Vector3 localDirection = Vector3::Forward();
    float maxAddedSpeed = 10;
    bool useSurfaceVelocityMode = true; // Off: the speed is an acceleration, without limit.
};
