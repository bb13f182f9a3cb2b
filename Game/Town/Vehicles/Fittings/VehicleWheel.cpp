/*
 * Stops a wheel's collider from colliding with whatever GameLayers lets through.
 */
#include "Game/Town/Vehicles/Fittings/VehicleWheel.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"

void VehicleWheel::OnContactStay(const Contact& contact)
{
    // Asked during the whole contact and not just at its start, so a change in the answer is
    // noticed. It names this pair of colliders, not the whole objects.
    if (GameLayers::LetsThrough(*contact.otherObject))
        Physics::Ignore(*contact.own, *contact.other);
}

void DescribeVehicleWheel(Engine::Types& types)
{
    types.Add<VehicleWheel>("VehicleWheel").Base<Component>();
}
