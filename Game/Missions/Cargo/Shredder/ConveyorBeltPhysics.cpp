/*
 * Drives each loose body in contact along the belt's direction, either by setting its speed in
 * that direction or by pushing it with a force.
 */
#include "Game/Missions/Cargo/Shredder/ConveyorBeltPhysics.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

#include <algorithm>

void ConveyorBeltPhysics::Reset()
{
    if (auto* collider = Object().GetComponent<Collider>())
        collider->SetTrigger(false);
}

void ConveyorBeltPhysics::OnContactStay(const Contact& contact)
{
    RigidBody* body = contact.otherBody;
    if (!body || body->IsKinematic())
        return;
    const Vector3 direction = WorldDir();
    // The force grows with the mass, so light and heavy bodies gain speed alike.
    if (!useSurfaceVelocityMode)
        return body->AddForce(direction * (speed * body->Mass()));
    const float wanted = std::max(-maxAddedSpeed, std::min(speed, maxAddedSpeed));
    // Only the part along the belt changes: a body moving at 1 with 3 wanted gains 2, while its
    // sideways and falling motion stays. A zero direction changes nothing.
    body->SetVelocity(body->Velocity() + direction * (wanted - Dot(body->Velocity(), direction)));
}

void DescribeConveyorBeltPhysics(Engine::Types& types)
{
    using Belt = ConveyorBeltPhysics;
    types.Add<Belt>("ConveyorBeltPhysics")
        .Base<Component>()
        .Field("speed", &Belt::speed)
        .Field("localDirection", &Belt::localDirection)
        .Field("maxAddedSpeed", &Belt::maxAddedSpeed)
        .Field("useSurfaceVelocityMode", &Belt::useSurfaceVelocityMode)
        .Operation("Reset", &Belt::Reset);
}
