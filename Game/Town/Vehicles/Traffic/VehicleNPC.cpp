/*
 * Glides an object straight towards its target waypoint each frame, turns it gradually that way,
 * and asks for the next waypoint on arrival; without a target it stays put.
 */
#include "Game/Town/Vehicles/Traffic/VehicleNPC.h"

#include "Engine/Types/Types.h"
#include "Game/Town/People/AIWaypointSystem.h"

namespace {

constexpr float Speed = 5; // Metres a second.
constexpr float TurnRate = 2;
constexpr float ArrivalDistance = 1.5f;

} // namespace

void VehicleNPC::Initialize(AIWaypointSystem* waypoint)
{
    targetedWaypoint = waypoint;
}

void VehicleNPC::OnWake()
{
    if (Object().ChildCount() > 0)
        modelContainer = Object().Child(0);
}

void VehicleNPC::OnUpdate()
{
    if (!targetedWaypoint)
        return;
    // Scaling the time speeds up moving and turning alike: at 1.5 it covers 7.5 metres a second.
    const float seconds = animationSpeed * Clock::FrameTime();
    const Vector3 goal = targetedWaypoint->Object().Position();
    const Vector3 place = MoveTowards(Object().Position(), goal, Speed * seconds);
    // On the goal itself there is no direction left to look in, so the rotation is kept.
    const Quaternion facing = place == goal ? Object().Rotation() : Quaternion::LookRotation(goal - place);
    Object().SetPose(place, Lerp(Object().Rotation(), facing, TurnRate * seconds));
    if (Distance(place, goal) < ArrivalDistance)
        targetedWaypoint = targetedWaypoint->GetNextAIWaypoint(Object().Forward());
}

void DescribeVehicleNPC(Engine::Types& types)
{
    types.Add<VehicleNPC>("VehicleNPC")
        .Base<Component>()
        .Field("targetedWaypoint", &VehicleNPC::targetedWaypoint)
        .Field("animationSpeed", &VehicleNPC::animationSpeed);
}
