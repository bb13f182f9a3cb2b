#include "Game/Town/Vehicles/Machines/VehicleController.h"

#include "Engine/Physics/Colliders/WheelCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Vehicles/Machines/SkidMarks.h"

#include <algorithm>
#include <cmath>

using Engine::WheelCollider;

namespace {

constexpr float MetresASecond = 1 / 3.6f; // Of one kilometre an hour.
constexpr float Watts = 1000;             // Of one kilowatt.
constexpr float SpeedBand = 0.7f;         // Metres a second too slow at which the drive gives all it has.
constexpr float TurnBand = 15;            // Likewise, degrees a second.
constexpr float CrawlingSpeed = 0.4f;     // Below it the parking brake may hold.
constexpr float SmallestCircle = 0.6f;    // Metres, its radius without steered wheels.
constexpr float SlowOnWheels = 4;         // Metres a second, at full lock of steered wheels, which slide when faster.
constexpr float SlowingForTurn = 4;       // Metres a second in a second, however strong the engine is.
constexpr float LockAtTopSpeed = 0.55f;   // Share of the steering angle.
constexpr float MostCornering = 6.5f; // Metres a second in a second. A sharper turn of the sides would end in a slide.

float Limited(float share)
{
    return std::clamp(share, -1.0f, 1.0f);
}

} // namespace

void VehicleController::OnWake()
{
    body = Object().GetComponent<RigidBody>();
    for (WheelCollider* wheel : Object().GetComponentsInChildren<WheelCollider>(true))
        wheels.emplace_back(wheel);
    ratedPower = maxPower;
}

float VehicleController::ForwardSpeed() const
{
    return body && !body->IsKinematic() ? Dot(body->Velocity(), Object().Forward()) : 0;
}

float VehicleController::TurningRadius() const
{
    const float speed = std::abs(ForwardSpeed());
    return speed * RadiansToDegrees / SharpestTurn(speed);
}

float VehicleController::SharpestTurn(float speed) const
{
    return std::min(turnRate, MostCornering / std::max(std::abs(speed), 1.0f) * RadiansToDegrees);
}

void VehicleController::ResetSkidMarks() const
{
    if (auto* marks = Object().GetComponent<SkidMarks>())
        marks->Clear();
}

void VehicleController::OnPhysicsStep()
{
    if (!body || body->IsKinematic()) {
        wantedSpeed = effort = 0;
        return;
    }
    // Put to sleep in full career, by a pause: what it was about must not wake it again.
    if (body->IsSleeping() && input == Inputs())
        wantedSpeed = lock = 0;
    const float speed = ForwardSpeed();
    Govern(speed);
    Steer(speed);
    const bool skids = steeredWheels.empty();
    if (wantedSpeed == 0 && std::abs(speed) < CrawlingSpeed && !(skids && lock != 0))
        return Drive(0, 0, speed);
    const float yawRate = Dot(body->AngularVelocity(), Object().Up());
    // Backwards it swings as one on steered wheels does, or he would have to learn both.
    const float wantedYawRate = (wantedSpeed < 0 ? -lock : lock) * SharpestTurn(speed);
    const float turn = skids ? Limited((wantedYawRate - yawRate) / TurnBand) : 0;
    Drive(Limited((wantedSpeed - speed) / SpeedBand), turn, speed);
}

void VehicleController::Govern(float speed)
{
    const float pedal = Limited(input.throttle - input.brakes);
    float goal = pedal * (pedal > 0 ? topSpeed : reverseSpeed) * MetresASecond * std::sqrt(Gain());
    const bool brakes = pedal * speed < 0 || !isRunning;
    float rate = brakes ? braking : pedal == 0 ? coasting : acceleration * Gain();
    // Or who never lets go would circle round his goal for ever. By the square, so that taps of the keys keep speed.
    if (pedal > 0 && barredFor == 0) {
        const float slow = steeredWheels.empty() ? turnRate * DegreesToRadians * SmallestCircle : SlowOnWheels;
        goal = Lerp(goal, std::min(goal, slow), lock * lock);
        if (wantedSpeed > goal)
            rate = SlowingForTurn;
    }
    // Held near the real speed: what a wall has stopped must not spring forward when the wall gives way.
    const float reach = 2 * SpeedBand;
    wantedSpeed = std::clamp(wantedSpeed, std::min(speed - reach, 0.0f), std::max(speed + reach, 0.0f));
    wantedSpeed = MoveTowards(wantedSpeed, goal, rate * Clock::PhysicsStep);
}

void VehicleController::Steer(float speed)
{
    lock = MoveTowards(lock, Limited(input.steering), Clock::PhysicsStep / std::max(steeringTime, Clock::PhysicsStep));
    const float share = Lerp(1, LockAtTopSpeed, InverseLerp(0, topSpeed * MetresASecond, std::abs(speed)));
    for (const Ref<WheelCollider>& wheel : steeredWheels) {
        if (wheel)
            wheel->steerAngle = lock * share * maxSteerAngle;
    }
}

void VehicleController::Drive(float ahead, float turn, float speed)
{
    const bool isParked = ahead == 0 && turn == 0;
    const bool slows = ahead * speed < 0;
    // A wall may bar the way ahead or the turn. Who stands with the pedal down tries both in turn.
    barredFor = ahead != 0 && std::abs(speed) < CrawlingSpeed ? barredFor + Clock::PhysicsStep : 0;
    const bool onlyTurns = std::fmod(barredFor, 1.5f) > 0.5f;
    // Turning comes first, or a vehicle that pushes with all its might could not steer.
    const float push = ahead * (1 - std::abs(turn) * (onlyTurns ? 1 : 0.5f));
    const float forceByPower = maxPower * Watts / (std::max(std::abs(speed), 1.0f) * static_cast<float>(wheels.size()));
    for (const Ref<WheelCollider>& wheel : wheels) {
        if (!wheel)
            continue;
        const float strongest = wheelTorque * Gain();
        const float driving = slows ? strongest : std::min(strongest, forceByPower * wheel->radius);
        const float side = Object().ToLocal(wheel->Object().Position()).x < 0 ? 1.0f : -1.0f;
        wheel->motorTorque = std::clamp(push * driving + side * turn * strongest, -strongest, strongest);
        wheel->brakeTorque = isParked ? wheelTorque : 0;
    }
    effort = std::max(slows ? 0 : std::abs(ahead), std::abs(turn * lock));
}

void VehicleController::OnUpdate()
{
    if (!body || body->IsKinematic())
        return;
    for (const Ref<WheelCollider>& wheel : wheels) {
        if (!wheel || wheel->Object().ChildCount() == 0)
            continue;
        Vector3 position;
        Quaternion spun;
        wheel->GetWorldPose(position, spun);
        wheel->Object().Child(0).SetPose(
            position, wheel->Object().Rotation() * Quaternion::Euler(0, wheel->steerAngle, 0));
    }
}

void DescribeVehicleController(Engine::Types& types)
{
    types.Add<VehicleController>("VehicleController")
        .Base<Component>()
        .Field("maxPower", &VehicleController::maxPower)
        .Field("wheelTorque", &VehicleController::wheelTorque)
        .Field("topSpeed", &VehicleController::topSpeed)
        .Field("reverseSpeed", &VehicleController::reverseSpeed)
        .Field("acceleration", &VehicleController::acceleration)
        .Field("coasting", &VehicleController::coasting)
        .Field("braking", &VehicleController::braking)
        .Field("steeringTime", &VehicleController::steeringTime)
        .Field("steeredWheels", &VehicleController::steeredWheels)
        .Field("maxSteerAngle", &VehicleController::maxSteerAngle)
        .Field("turnRate", &VehicleController::turnRate);
}
