#pragma once

#include "Engine/Objects/Component.h"

#include <memory>
#include <optional>

class btRigidBody;

namespace Engine {

class Actor;
class Types;

// Where an object is shown that moves by physics steps of 0.02 s.
enum class Interpolation {
    None,        // Where the last step left it.
    Interpolate, // Between the last two steps: smooth, one step late.
    Extrapolate, // Ahead of the last step by its velocity.
};

enum class CollisionDetection {
    Discrete,
    Continuous, // Fast bodies do not fly through thin walls.
};

// Lets physics move the object. All colliders on it and below it, down to the next body, move with it as one.
//
// A kinematic body is moved by code alone: it pushes others and is never pushed. Move it in the physics step, so
// that its speed is right; Interpolate then shows it smoothly. While a CharacterController or an
// IObjectMover on the object is enabled, that one moves it: the body neither falls nor turns, and others meet it
// with its mass.
//
// While it is switched off it has no velocity, and forces are forgotten.
class RigidBody final : public Component {
public:
    RigidBody();
    ~RigidBody() override;

    bool IsKinematic() const { return isKinematic; }
    void SetKinematic(bool value);
    void SetUsesGravity(bool value);
    float Mass() const { return mass; }
    void SetMass(float kilograms);
    // In the object's own space.
    Vector3 CenterOfMass() const;
    // Taken from the colliders when none is set.
    void SetCenterOfMass(std::optional<Vector3> value);
    // How much of its speed it loses in a second, as a multiple.
    float Damping() const { return damping; }
    void SetDamping(float value);
    float AngularDamping() const { return angularDamping; }
    void SetAngularDamping(float value);
    void SetDrawnPose(Interpolation value) { interpolation = value; }
    void SetDetection(CollisionDetection value);

    // Metres and degrees a second.
    Vector3 Velocity() const;
    void SetVelocity(Vector3 value);
    Vector3 AngularVelocity() const;
    void SetAngularVelocity(Vector3 value);
    // Of the place of the body that is at this point of the world.
    Vector3 VelocityAt(Vector3 point) const;

    // The place after the last physics step, which the object itself only shows when it is not interpolated.
    Vector3 Position() const;
    Quaternion Rotation() const;
    // Moves the object with it, at once.
    void SetPosition(Vector3 value);
    void SetRotation(const Quaternion& value);

    // Newtons and newton metres, during the next physics step.
    void AddForce(Vector3 newtons);
    void AddForceAt(Vector3 newtons, Vector3 point);
    void AddTorque(Vector3 newtonMetres);
    // Newton seconds, at once.
    void AddImpulse(Vector3 newtonSeconds);
    void AddImpulseAt(Vector3 newtonSeconds, Vector3 point);
    // Throws the body away from the centre, whatever its mass: by `speed` metres a second there, by nothing at the
    // radius. The upward modifier sinks the centre by so many metres, which lifts what is thrown.
    void AddExplosion(float speed, Vector3 center, float radius, float upwardModifier = 0);

    // Stops the body until something touches it or it is told to move.
    void Sleep();
    void WakeUp();
    bool IsSleeping() const;

    // The nearest one that is switched on, on the object or above it.
    static RigidBody* Above(const SceneObject& object);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Actor;
    friend class PhysicsRoom;
    friend class RagdollJoint;
    friend class Wheels;
    friend void DescribeRigidBody(Types& types);

    // The library's body, up to date; none while this is switched off or moved by code.
    btRigidBody* Free() const;
    void ApplySettings();

    bool isKinematic = false;
    bool usesGravity = true;
    float mass = 1;
    float damping = 0;
    float angularDamping = 0.05f;
    std::optional<Vector3> centerOfMass;
    Interpolation interpolation = Interpolation::None;
    CollisionDetection detection = CollisionDetection::Discrete;

    std::unique_ptr<Actor> actor; // While it is switched on.
};

} // namespace Engine
