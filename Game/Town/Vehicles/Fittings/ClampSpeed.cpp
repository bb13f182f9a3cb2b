/*
 * Cuts a body's speed back to a limit, every frame through the component or once through
 * LimitSpeed.
 */
#include "Game/Town/Vehicles/Fittings/ClampSpeed.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

void LimitSpeed(RigidBody& body, float kilometresPerHour)
{
    // From kilometres an hour to metres a second: 60 becomes about 16.7.
    const float limit = kilometresPerHour / KilometresPerHour;
    if (body.Velocity().Length() > limit)
        body.SetVelocity(body.Velocity().Normalized() * limit);
}

void ClampSpeed::OnUpdate()
{
    if (auto* body = Object().GetComponent<RigidBody>())
        LimitSpeed(*body, maxVelocityKMH);
}

void DescribeClampSpeed(Engine::Types& types)
{
    types.Add<ClampSpeed>("ClampSpeed").Base<Component>().Field("maxVelocityKMH", &ClampSpeed::maxVelocityKMH);
}
