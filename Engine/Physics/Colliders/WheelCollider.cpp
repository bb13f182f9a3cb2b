/*
 * Holds the wheel's side that other code sees: its pose, its sliding speed and its place in the
 * World's Wheels list. Compression, spin and ground state are written by Wheels in the physics
 * step; the methods here just read them.
 */
#include "Engine/Physics/Colliders/WheelCollider.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Colliders/Wheels.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

namespace Engine {

void WheelCollider::GetWorldPose(Vector3& position, Quaternion& rotation) const
{
    // Pressed in by 0.05 of 0.2 metres, the wheel hangs 0.15 below its object. Compression beyond
    // the distance counts as the full distance, so the wheel never rises above the object.
    position = Object().Position() - Object().Up() * (suspensionDistance - std::min(compression, suspensionDistance));
    rotation = Object().Rotation() * Quaternion::Euler(0, steerAngle, 0) * Quaternion::Euler(spin, 0, 0);
}

float WheelCollider::SlideSpeed() const
{
    const RigidBody* body = isGrounded ? RigidBody::Above(Object()) : nullptr;
    if (!body || body->IsKinematic() || body->IsSleeping())
        return 0;
    const Vector3 up = Object().Up();
    const Vector3 ahead = Quaternion::AngleAxis(steerAngle, up) * Object().Forward();
    // At 360 degrees a second and a radius of 0.35 the tread runs at about 2.2 metres a second; a
    // body moving ahead that fast slides by 0.
    const Vector3 slide = body->VelocityAt(Object().Position()) - ahead * (spinSpeed * DegreesToRadians * radius);
    return (slide - up * Dot(slide, up)).Length();
}

void WheelCollider::OnEnabled()
{
    World::Current().Room<Wheels>().all.push_back(this);
}

void WheelCollider::OnDisabled()
{
    // Keeps the order of the rest, so wheels of one car that stood together still do.
    std::erase(World::Current().Room<Wheels>().all, this);
}

void DescribeWheelCollider(Types& types)
{
    types.Add<WheelCollider>("WheelCollider")
        .Base<Component>()
        .Field("radius", &WheelCollider::radius)
        .Field("mass", &WheelCollider::mass)
        .Field("suspensionDistance", &WheelCollider::suspensionDistance)
        .Field("suspensionSpring", &WheelCollider::suspensionSpring)
        .Field("suspensionDamper", &WheelCollider::suspensionDamper)
        .Field("forwardFriction", &WheelCollider::forwardFriction)
        .Field("sidewaysFriction", &WheelCollider::sidewaysFriction)
        .Field("forwardStiffness", &WheelCollider::forwardStiffness)
        .Field("sidewaysStiffness", &WheelCollider::sidewaysStiffness);
}

} // namespace Engine
