/*
 * Passes a trigger entry on to the part that was entered, which then falls with its related parts.
 * A part that has no body, or is loose already, ignores it.
 */
#include "Game/Town/Shell/Props/KinematicRigidbodyActivator.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Props/KinematicRigidbodyController.h"

void KinematicRigidbodyActivator::OnTriggerEnter(Collider& other)
{
    if (auto* part = other.Object().GetComponent<KinematicRigidbodyController>())
        part->ActivateRigidBody();
}

void DescribeKinematicRigidbodyActivator(Engine::Types& types)
{
    types.Add<KinematicRigidbodyActivator>("KinematicRigidbodyActivator").Base<Component>();
}
