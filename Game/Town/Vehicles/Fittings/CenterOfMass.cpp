/*
 * Sets the centre of mass once, on waking; moving the marker later changes nothing.
 */
#include "Game/Town/Vehicles/Fittings/CenterOfMass.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

void CenterOfMass::OnWake()
{
    // A local position counts from the marker's parent, so the marker belongs directly under this
    // object.
    if (auto* body = Object().GetComponent<RigidBody>())
        body->SetCenterOfMass(centerOfMass ? centerOfMass->LocalPosition() : center);
}

void DescribeCenterOfMass(Engine::Types& types)
{
    types.Add<CenterOfMass>("CenterOfMass")
        .Base<Component>()
        .Field("center", &CenterOfMass::center)
        .Field("centerOfMass", &CenterOfMass::centerOfMass);
}
