/*
 * Gives a loose body an impulse along the ground when the character walks against it.
 */
#include "Game/Town/Shell/Character/BasicRigidBodyPush.h"

#include "Engine/Physics/Contact.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

void BasicRigidBodyPush::OnControllerHit(const Engine::ControllerHit& hit)
{
    constexpr float standsOnIt = -0.3f; // From here down the way counts as a step onto it.
    // A moveDirection.y of -0.5 pushes nothing, one of -0.2 does. Without this limit a character
    // would shove away what he steps down on.
    if (!canPush || !hit.otherBody || hit.otherBody->IsKinematic() || hit.moveDirection.y < standsOnIt
        || !pushLayers.Has(hit.otherBody->Object().Layer()))
        return;
    hit.otherBody->AddImpulse(hit.moveDirection.Flat() * strength);
}

void DescribeBasicRigidBodyPush(Engine::Types& types)
{
    types.Add<BasicRigidBodyPush>("BasicRigidBodyPush")
        .Base<Component>()
        .Field("pushLayers", &BasicRigidBodyPush::pushLayers)
        .Field("canPush", &BasicRigidBodyPush::canPush)
        .Field("strength", &BasicRigidBodyPush::strength);
}
