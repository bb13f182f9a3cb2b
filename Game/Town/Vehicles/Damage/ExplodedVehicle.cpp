/*
 * Throws the parts of a wreck apart once, at its start, and sets the removal of the whole in the
 * same call.
 */
#include "Game/Town/Vehicles/Damage/ExplodedVehicle.h"

#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

void ExplodedVehicle::OnStart()
{
    constexpr float lift = 3;
    // The strength is drawn anew for each part, so with unequal bounds the pieces fly off at
    // different speeds.
    for (RigidBody* part : Object().GetComponentsInChildren<RigidBody>())
        part->AddExplosion(Random::Range(minPower, maxPower), Object().Position(), explosionRadius, lift);
    Destroy(&Object(), destroyAfter);
}

void DescribeExplodedVehicle(Engine::Types& types)
{
    types.Add<ExplodedVehicle>("ExplodedVehicle")
        .Base<Component>()
        .Field("explosionRadius", &ExplodedVehicle::explosionRadius)
        .Field("minPower", &ExplodedVehicle::minPower)
        .Field("maxPower", &ExplodedVehicle::maxPower)
        .Field("destroyAfter", &ExplodedVehicle::destroyAfter);
}
