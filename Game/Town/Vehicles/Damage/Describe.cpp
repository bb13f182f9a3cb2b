/*
 * Gathers the descriptions of the damage components into one type registry.
 */
#include "Engine/Types/Describe.h"

void DescribeDamage(Engine::Types& types)
{
    DESCRIBE(DamageHandler);
    DESCRIBE(ExplodedVehicle);
    DESCRIBE(VehicleCollisions);
    DESCRIBE(VehicleHealth);
    DESCRIBE(VehicleMeshesDeformation);
}
