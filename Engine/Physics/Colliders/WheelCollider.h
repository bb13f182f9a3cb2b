#pragma once

#include "Engine/Objects/Component.h"

namespace Engine {

class RigidBody;
class Types;

// A wheel with suspension on the nearest RigidBody above it. Its object stands where the axle is when the suspension is
// pressed together; the wheel hangs below that and rolls along the object's z axis. It feels the ground by a ray, so it
// touches nothing and reports nothing. The ray passes what the body passes, and loose things far lighter than the body.
class WheelCollider final : public Component {
public:
    float radius = 0.35f;            // Metres.
    float mass = 20;                 // Kilograms. Heavy wheels spin up slowly.
    float suspensionDistance = 0.2f; // How far the wheel can hang down. Metres.
    float suspensionSpring = 35000;  // Newtons a metre.
    float suspensionDamper = 4500;   // Newtons for each metre a second.
    float forwardFriction = 1;       // How much of its load the wheel can push, before stiffness.
    float sidewaysFriction = 1;
    float forwardStiffness = 1; // Multiplies the friction.
    float sidewaysStiffness = 1;

    // These stay until they are set anew.
    float motorTorque = 0; // Newton metres; positive drives forward.
    float brakeTorque = 0; // Newton metres, 0 or more.
    float steerAngle = 0;  // Degrees to the right.

    // Of the visible wheel, with spin and steering.
    void GetWorldPose(Vector3& position, Quaternion& rotation) const;
    bool IsGrounded() const { return isGrounded; }
    // Degrees a second.
    float SpinSpeed() const { return spinSpeed; }
    // Metres a second by which the tread rubs over still ground; 0 in the air.
    float SlideSpeed() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Wheels;

    float compression = 0; // Metres.
    float spin = 0;        // Degrees.
    float spinSpeed = 0;
    bool isGrounded = false;
};

} // namespace Engine
