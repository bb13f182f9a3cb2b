#pragma once

#include "Engine/Objects/Component.h"

#include <memory>
#include <optional>

class btTypedConstraint;

namespace Engine {

// Ties the RigidBody of its object to the nearest one above it, at the object's own place, as a bone hangs on the next.
// Both bodies pass through each other. Holds whenever physics moves one of them at least. The limits count from the
// pose in which the object woke.
class RagdollJoint final : public Component {
public:
    RagdollJoint();
    ~RagdollJoint() override;

    // The bone's own direction, in the object's space.
    Vector3 axis = Vector3::Up();
    // Degrees to each side: about the axis, and away from it.
    float twist = 20;
    float swing = 40;
    // For a knee or an elbow along y: less swing to the sides (about z), and Euler angles from the pose in which it
    // woke to the middle of its range.
    std::optional<float> sideSwing;
    Vector3 middle;

    void OnWake() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Actor;
    friend class PhysicsRoom;

    // As far as both bodies are there.
    void Tie();
    void Untie();

    Quaternion restRotation; // In the space of the body above.
    std::unique_ptr<btTypedConstraint> constraint;
};

} // namespace Engine
