#pragma once

#include "Game/Base/Names.h"

class VehicleDriver;
struct CameraParameters;

// Chases a car with the vehicle camera, and looks back when the car drives back.
class CameraFollow final : public Component {
public:
    static constexpr int CallOrder = 100; // After those who move the car.

    static inline Ref<CameraFollow> Ins;

    // From its present place on the camera moves over to the new target.
    void SetTarget(SceneObject* target);
    void SetTarget(const CameraParameters& parameters);
    // For so many seconds the camera stays at least so many metres above the car.
    static void ForceMinHeight(float duration, float minHeight);
    void SetTemporaryLookAt(SceneObject* target, float duration);
    // What lies at the car's right is left in the picture.
    bool LooksBack() const;
    // A broad thing that stands fast, or a roof. What else lies between it and the car can be looked through.
    static bool IsStoppedBy(const RayHit& hit);

    void OnWake() override { Ins = this; }
    void OnEnabled() override { isFresh = true; }
    void OnLateUpdate() override;

    Ref<SceneObject> car;
    float distance = 6.4f; // Metres behind the car.
    float height = 1.4f;   // Metres above it.
    float rotationDamping = 3;
    float heightDamping = 10;
    float defaultFOV = 60;
    float cameraMultiplier = 1.2f; // Of the distance, height and field of view that a car asks for.
    LayerMask walls;               // It stays on the near side of broad things on these layers.

private:
    void Look(Vector3 goal);
    // Metres above the car at which the camera sees it over a vehicle that stands between them, as in a queue.
    float HeightOverNextVehicle(Vector3 behind) const;
    Vector3 BeforeWalls(Vector3 position) const;
    float Heading() const;
    bool IsInBend() const;
    void ChooseDirection();

    static float& forceMinHeight();
    static float& forceMinHeightDuration();

    Ref<RigidBody> carRigidbody;
    Ref<VehicleDriver> vehicleDriver;
    Ref<SceneObject> temporaryLookAtTarget;
    float temporaryLookTargetDuration = 0;
    float changeCameraDirectionDelay = 0; // Falls as the car drives back, from 0.5 to -0.5.
    float yRotationOffset = 0;            // Degrees: 0 or 180.
    // Where it is bound for. Were they read off the camera, which lags behind, it would be slower at more frames a
    // second.
    float yaw = 0;
    float level = 0;     // Metres.
    float lift = 0;      // Metres above the usual height.
    bool isFresh = true; // Both are to be taken from where the camera is.
    float arrival = 0;   // Seconds for which it still comes over from where the player stood.
    Vector3 positionVelocity;
    float fieldOfViewVelocity = 0;
};
