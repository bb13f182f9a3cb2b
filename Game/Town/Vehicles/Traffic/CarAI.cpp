/*
 * Drives a car towards its current waypoint by writing the inputs of its CarController. Each
 * physics step leaves the car alone, holds it with the brake, or releases the brake and sets
 * steering and throttle afresh. What others set through Brake is therefore overwritten by the next
 * driving step and must be repeated to last.
 */
#include "Game/Town/Vehicles/Traffic/CarAI.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Fittings/ClampSpeed.h"

namespace {

constexpr float FullLockAngle = 40;    // Degrees between the nose and the waypoint.
constexpr float ThrottlePerKmh = 0.4f; // That it is too slow.

// Between 0.9 and 1, slowly.
float Waver()
{
    return 0.9f + 0.1f * Engine::PerlinNoise(static_cast<float>(Clock::Time()) * 0.1f, 0.1f);
}

} // namespace

void CarAI::OnWake()
{
    if (!carController)
        carController = Object().GetComponent<CarController>();
}

// Only takes the steering and throttle away; the brake follows in the next OnPhysicsStep, which
// finds canDrive off.
void CarAI::StopDriving()
{
    canDrive = false;
    if (carController)
        carController->horizontalInput = carController->verticalInput = 0;
}

void CarAI::Brake(float brakingForceInput)
{
    if (!carController)
        return;
    // The throttle must not work against the brake. Releasing the brake with 0 leaves the throttle
    // as it is.
    if (brakingForceInput > 0)
        carController->verticalInput = 0;
    carController->brakingForceInput = brakingForceInput;
}

void CarAI::SetWaypoint(AIWaypointSystem* waypoint)
{
    // Null clears the goal, and OnPhysicsStep then holds the car with the brake.
    currentWaypoint = waypoint ? &waypoint->Object() : nullptr;
}

void CarAI::OnPhysicsStep()
{
    // Here no input is touched, so somebody else can drive the car; the next test, by contrast,
    // brakes it.
    if (blockCar || !carController || !carController->isControlledByCarAi || !carController->Body())
        return;
    if (!currentWaypoint || !canDrive)
        return Brake(1);
    Brake(0);
    const Vector3 localTarget = Object().ToLocal(currentWaypoint->Position());
    // As a share of full lock: a waypoint 20 degrees off the nose gives 0.5, and anything beyond
    // 40 is clamped below.
    const float targetAngle = std::atan2(localTarget.x, localTarget.z) * RadiansToDegrees / FullLockAngle;
    carController->horizontalInput = std::clamp(targetAngle * steeringSensitivity, -1.0f, 1.0f);
    const float speed = carController->Body()->Velocity().Length() * KilometresPerHour;
    // Full throttle from 2.5 km/h too slow, as 2.5 * 0.4 = 1. At 1 km/h too slow it is 0.4, and
    // above the desired speed it turns negative.
    carController->verticalInput = std::clamp((desiredSpeed - speed) * ThrottlePerKmh, -1.0f, 1.0f) * Waver();
}

void DescribeCarAI(Engine::Types& types)
{
    types.Add<CarAI>("CarAI")
        .Base<Component>()
        .Field("canDrive", &CarAI::canDrive)
        .Field("desiredSpeed", &CarAI::desiredSpeed)
        .Field("steeringSensitivity", &CarAI::steeringSensitivity)
        .Field("ignoreObstacles", &CarAI::ignoreObstacles)
        .Field("blockCar", &CarAI::blockCar)
        .Field("currentWaypoint", &CarAI::currentWaypoint)
        .Field("route", &CarAI::route)
        .Field("carController", &CarAI::carController)
        .Operation("AllowDriving", &CarAI::AllowDriving)
        .Operation("StopDriving", &CarAI::StopDriving)
        .Operation("Brake", &CarAI::Brake)
        .Operation("SetWaypoint", &CarAI::SetWaypoint);
}
