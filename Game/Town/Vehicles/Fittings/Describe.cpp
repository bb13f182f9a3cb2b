/*
 * Brings the descriptions of the vehicle fittings together in one type registry.
 */
#include "Engine/Types/Describe.h"

void DescribeFittings(Engine::Types& types)
{
    DESCRIBE(CarHorn);
    DESCRIBE(CarNameInfo);
    DESCRIBE(CenterOfMass);
    DESCRIBE(ClampSpeed);
    DESCRIBE(UpgradeParticle);
    DESCRIBE(VehicleParticle);
    DESCRIBE(VehicleWheel);
}
