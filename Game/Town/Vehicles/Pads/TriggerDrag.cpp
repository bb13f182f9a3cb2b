/*
 * Raises the drag of a job vehicle for as long as one of its colliders stays in the trigger, by
 * renewing the request at each call.
 */
#include "Game/Town/Vehicles/Pads/TriggerDrag.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

void TriggerDrag::OnTriggerStay(Collider& other)
{
    // The driver component is looked for on the object that has the body, since the collider may
    // sit on another one.
    const RigidBody* body = other.Body();
    if (auto* vehicle = body ? body->Object().GetComponent<VehicleDriver>() : nullptr)
        vehicle->IncreaseDrag(dragAmount, angularDragAmount, 1);
}

void DescribeTriggerDrag(Engine::Types& types)
{
    types.Add<TriggerDrag>("TriggerDrag")
        .Base<Component>()
        .Field("dragAmount", &TriggerDrag::dragAmount)
        .Field("angularDragAmount", &TriggerDrag::angularDragAmount);
}
