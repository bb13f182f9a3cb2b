#pragma once

#include "Engine/Objects/Component.h"

namespace Engine {

class Types;

// Ties the RigidBody of its object to the nearest one above it, at the object's own place, as a bone hangs on the next.
// Both bodies pass through each other. Holds while at least one of them is moved by physics.
class RagdollJoint final : public Component {
public:
    RagdollJoint();
    ~RagdollJoint() override;

    // The bone's own direction, in the object's space.
    Vector3 axis = Vector3::Up();
    // Degrees to each side: about the axis, and away from it.
    float twist = 20;
    float swing = 40;

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace Engine
