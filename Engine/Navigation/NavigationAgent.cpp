#include "Engine/Navigation/NavigationAgent.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"

namespace Engine {
namespace {

constexpr float HighestStep = 0.6f; // Metres up or down that the ground may lie from where the agent stands.

} // namespace

void NavigationAgent::SetDestination(Vector3 value)
{
    destination = value;
    hasDestination = true;
}

void NavigationAgent::Warp(Vector3 position)
{
    Object().SetPosition(position);
    velocity = {};
}

void NavigationAgent::OnUpdate()
{
    const float frameTime = Clock::FrameTime();
    const Vector3 way = (destination - Object().Position()).Flat();
    const bool walks = hasDestination && !isStopped && way.Length() > stoppingDistance;
    const Vector3 wanted = walks ? WayAround(way.Normalized()) * speed : Vector3();
    velocity = MoveTowards(velocity.Flat(), wanted, acceleration * frameTime);
    if (velocity.Length() < 1e-3f)
        return;
    if (movesObject) {
        const Vector3 step = velocity * frameTime;
        Object().SetPosition(Object().Position() + (walks && step.Length() > way.Length() ? way : step));
        StandOnGround();
    }
    if (turnsObject && walks)
        Object().SetRotation(
            RotateTowards(Object().Rotation(), Quaternion::LookRotation(velocity), angularSpeed * frameTime));
}

// Along the face of whatever stands in the way.
Vector3 NavigationAgent::WayAround(Vector3 direction) const
{
    const Vector3 chest = Object().Position() + Vector3::Up() * (height / 2);
    const auto wall = Physics::Raycast(chest, direction, radius * 3, groundLayers, Triggers::Ignore);
    if (!wall)
        return direction;
    const Vector3 away = wall->normal.Flat().Normalized();
    const Vector3 along = direction - away * Dot(direction, away);
    constexpr float headOn = 0.2f;
    return along.Length() > headOn ? along.Normalized() : Cross(away, Vector3::Up());
}

void NavigationAgent::StandOnGround()
{
    const Vector3 place = Object().Position();
    const auto ground = Physics::Raycast(
        place + Vector3::Up() * HighestStep, -Vector3::Up(), HighestStep * 2, groundLayers, Triggers::Ignore);
    isOnMesh = ground.has_value();
    if (ground)
        Object().SetPosition(ground->point);
}

void DescribeNavigationAgent(Types& types)
{
    types.Add<NavigationAgent>("NavigationAgent")
        .Base<Component>()
        .Field("speed", &NavigationAgent::speed)
        .Field("angularSpeed", &NavigationAgent::angularSpeed)
        .Field("acceleration", &NavigationAgent::acceleration)
        .Field("radius", &NavigationAgent::radius)
        .Field("height", &NavigationAgent::height)
        .Field("stoppingDistance", &NavigationAgent::stoppingDistance)
        .Field("groundLayers", &NavigationAgent::groundLayers)
        .Field("movesObject", &NavigationAgent::movesObject)
        .Field("turnsObject", &NavigationAgent::turnsObject);
}

} // namespace Engine
