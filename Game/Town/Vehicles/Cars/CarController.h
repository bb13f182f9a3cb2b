#pragma once

#include "Game/Town/Vehicles/Cars/EngineSound.h"
#include "Game/Town/Vehicles/Cars/Vehicle.h"

#include <optional>
#include <vector>

namespace Engine {
class WheelCollider;
}
class VehicleSync;

// Drives an arcade car: turns the player's controls, or the inputs that a computer driver writes, into torque, brakes
// and steering, and turns collisions into damage. A car that nobody drives has its parking brake on. One that
// lies overturned is soon put back on its wheels.
class CarController final : public Vehicle {
public:
    // Before computer drivers, whose step takes back the braking that their sensors asked for.
    static constexpr int CallOrder = -10;

    SceneEvent<> OnVehicleCollision; // A hard one, or with a person.
    SceneEvent<> OnStartDriving;     // In every frame with the throttle down.

    // A stopped car has no torque, full brakes and no sound.
    void StopCar(bool stop);
    void ApplyInput(float horizontal, float vertical, float steerAngle, float breakForce, float braking);
    void CmdSetBrakeLights(bool on) { areBrakeLightsOn = on; }
    void CmdSetReverseLights(bool on) { areReverseLightsOn = on; }
    void CmdHorn(int hornID, Vector3 position, const Quaternion& rotation);
    // From then on upgrades leave the cap alone.
    void SetSpeedCap(float kilometresPerHour);
    // The driver has left the wheel: throttle off and brakes on, from the next physics step.
    void LetGo();
    float Revs() const { return engineSound.Revs(); }
    RigidBody* Body() const;

    void OnWake() override;
    void OnStart() override;
    void OnPhysicsStep() override;
    void OnUpdate() override;
    void OnContactBegin(const Contact& contact) override;

    std::vector<Ref<Engine::WheelCollider>> wheelsCollider; // Four: front, front, rear, rear.
    std::vector<Ref<SceneObject>> wheelVisuals;             // In the same order.
    float motorForce = 700;                                 // Newton metres a wheel.
    float brakingForce = 7000;
    float maxSteerAngle = 30;
    Curve steeringVelocityCurve = Curve::EaseInOut(0, 1, 150, 0.2f); // Share of the angle by kilometres an hour.
    float maxSpeedKMH = 70;                                          // Of the player; upgrades raise it.
    bool clampSpeed = true;
    float sidewaysFrictionStiffness = 1.5f;
    bool stopOnCollisionWithPlayer = false;
    bool stopCar = false;

    bool activateArcadeSteering = false;  // The two aids below also help a computer driver.
    float artificialSteerStrength = 0.5f; // Above 0: a torque turns the car into the bend.
    float driftAssistStrength = 0.5f;     // Of the force that catches the tail beyond the drift angle.
    float targetDriftAngle = 20;
    float steerAngleContribution = 10;
    float maxDriftAssistForce = 300; // Newtons a degree.

    Ref<SceneObject> brakeLights;
    Ref<SceneObject> driveBackwardsLights;
    Ref<SceneObject> policeLightBar;
    bool forceShowPoliceLights = false;
    Ref<SceneObject> hitEffect;
    Ref<SceneObject> bloodEffect;
    EngineSound engineSound;
    int CarHornID = 0;
    Ref<SceneObject> CarHornSoundPrefab;

    // For the chase camera.
    float Cameradistance = 5.3f;
    float Cameraheight = 1.2f;
    float CamerarotationDamping = 3;
    float CameraheightDamping = 10;
    float CameradefaultFOV = 50;

    // Running state.
    float horizontalInput = 0;   // -1 to 1.
    float verticalInput = 0;     // -1 to 1.
    float brakingForceInput = 0; // 0 to 1.
    float currentSpeed = 0;      // Kilometres an hour, without sign; 0 without a driver.
    float currentSteerAngle = 0;
    float currentbreakForce = 0;
    float calTorque = 0;

private:
    bool IsPlayerInside() const;
    bool HasDriver() const;
    void RaiseSpeedCap();
    void ReadControls();
    void RightIfOverturned();
    void ShowLights();
    void ShowWheels();
    void Drive();
    void Steer();
    void HelpSteering();
    void CatchDrift(float forwardSpeed);
    void ResistOverturning();
    void TakeBlow(const Contact& contact);
    void RunInto(const Contact& contact);
    void ShowEffect(const Ref<SceneObject>& effect, const Contact& contact) const;

    mutable Ref<RigidBody> body;
    Ref<VehicleSync> vehicleSync;
    float interval = -1;                 // Seconds until a parked car is looked after again.
    std::optional<Vector3> lastPosition; // While the player sits in it.
    float lyingSeconds = 0;
    float prevDriftError = 0;
    bool activeSlowdown = false;
    bool isHandBrakeOn = false;
    bool areBrakeLightsOn = false;
    bool areReverseLightsOn = false;
};
