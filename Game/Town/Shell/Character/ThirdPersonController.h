#pragma once

#include "Game/Base/Names.h"

class FollowTransform;
class Health;
class PlayerInteraction;
class Posture;

// Walks the player's body by the stick: forwards and back sets the speed, sideways turns, and while aiming it steps
// aside. Turns the camera's target by the look input.
class ThirdPersonController final : public Component {
public:
    static constexpr int CallOrder = -80; // Walks before it fights.

    void BlockPlayer(bool blockMovement, bool blockCamera);
    void ClearCameraRotation() { targetYaw = targetPitch = 0; }
    void SetSensitivity(float value) { Sensitivity = value; }
    void RotateCamera();
    float LookYaw() const { return targetYaw; }
    void SetLookYaw(float degrees) { targetYaw = degrees; }
    // Beyond one turn the angle comes back by one; then it is held between the limits.
    static float ClampAngle(float angle, float minimum, float maximum);

    void OnWake() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnControllerHit(const Engine::ControllerHit& hit) override;

    float SprintSpeed = 5.335f; // Metres a second with the stick at full.
    float SpeedChangeRate = 10; // How fast the animation follows the speed.
    float Sensitivity = 1;      // Of looking; the weapon's while aiming.
    float Gravity = -15;        // Metres a second that every move goes down.
    float FallTimeout = 0.15f;  // Seconds in the air before the falling pose.
    float GroundedOffset = -0.14f;
    float GroundedRadius = 0.28f;
    LayerMask GroundLayers = LayerMask::Everything();
    Ref<FollowTransform> CameraTarget;
    Ref<SceneObject> ragdollMainRigidbody; // What the camera follows.
    float CameraAngleOverride = 0;         // Degrees added to the pitch.
    float moveForwardThreshold = 0.3f;
    float stopMovingAngleThreshold = 10;
    float slowerMovingAngleThreshold = 70;
    float slowerRotatingAngleThreshold = 10;

    // Running state.
    bool Grounded = true;
    bool LockCameraPosition = false;
    float aimingMoveSpeed = 1; // 0: not aiming, 1: aiming.

private:
    void Fall();
    void CheckGround();
    void Move();
    void StepWhileAiming(Vector2 stick);
    // Metres a second, as wanted and as it went.
    Vector3 Walk(Vector3 velocity);
    void ShowSpeed(float speed);
    float TargetSpeed(Vector2 stick) const;

    Ref<CharacterController> controller;
    Ref<Animator> animator;
    Ref<Health> health;
    Ref<PlayerInteraction> interaction;
    Ref<Posture> posture;
    float targetYaw = 0;   // Against the heading of the body. Degrees.
    float targetPitch = 0; // Downwards is positive. Degrees.
    float animationBlend = 0;
    float fallTimeoutDelta = 0;
    bool blockMovement = false;
    bool blockCamera = false;
};
