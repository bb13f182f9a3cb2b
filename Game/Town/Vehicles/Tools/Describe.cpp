/*
 * Registers the component types of the vehicle tools with the engine.
 */
#include "Engine/Types/Describe.h"

void DescribeTools(Engine::Types& types)
{
    DESCRIBE(CargoLoadParticleEffect);
    DESCRIBE(DemolitionVehicleController);
    DESCRIBE(TippingBed);
    DESCRIBE(TransportingVehicleController);
}
