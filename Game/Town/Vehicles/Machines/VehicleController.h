#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class WheelCollider;
}

// Engine, drive and steering of a job vehicle, on the wheel colliders below it. The first child of a wheel is its hub,
// which follows suspension and steering.
//
// The drive is governed: the pedals ask for a speed, not for a torque. So the brake, held at a standstill, drives
// backwards, and without pedals the vehicle comes to rest and stays, on a slope too.
class VehicleController final : public Component {
public:
    struct Inputs {
        float steering = 0; // -1 (left) to 1.
        float throttle = 0; // 0 to 1.
        float brakes = 0;   // 0 to 1.

        bool operator==(const Inputs&) const = default;
    };

    // How hard the engine works, 0 to 1.
    float Effort() const { return effort; }
    // Metres a second along its nose.
    float ForwardSpeed() const;
    // Metres, at its present speed and without steered wheels. 0 when it stands.
    float TurningRadius() const;
    const std::vector<Ref<Engine::WheelCollider>>& Wheels() const { return wheels; }
    void ResetSkidMarks() const;

    void OnWake() override;
    void OnPhysicsStep() override;
    void OnUpdate() override;

    // Kilowatts. More than was authored makes it pull harder and, by the root of the gain, drive faster.
    float maxPower = 60;
    float wheelTorque = 4000; // The most that one wheel gets. Newton metres.
    float topSpeed = 20;      // Kilometres an hour.
    float reverseSpeed = 14;
    float acceleration = 4; // Metres a second in a second.
    float coasting = 4;     // How it slows without pedals, likewise.
    float braking = 8;
    float steeringTime = 0.25f; // Seconds from straight ahead to full lock.
    // These wheels turn. With none, it steers by driving its sides against each other, also on the spot.
    std::vector<Ref<Engine::WheelCollider>> steeredWheels;
    float maxSteerAngle = 35; // Degrees, of steered wheels; less at speed.
    float turnRate = 70;      // Degrees a second, without steered wheels.

    // Running state.
    Inputs input;
    bool isRunning = false; // The engine. Without it the brakes are on.
    float masterVolume = 1;

private:
    float SharpestTurn(float speed) const; // Degrees a second.
    float Gain() const { return ratedPower > 0 ? maxPower / ratedPower : 1; }
    void Govern(float speed);
    // Shares of the torque, -1 to 1, for going ahead and for turning right.
    void Drive(float ahead, float turn, float speed);
    void Steer(float speed);

    Ref<RigidBody> body;
    std::vector<Ref<Engine::WheelCollider>> wheels;
    float ratedPower = 0;
    float wantedSpeed = 0; // Metres a second.
    float lock = 0;        // Follows the steering input.
    float barredFor = 0;   // Seconds with the pedal down and hardly any speed.
    float effort = 0;
};
