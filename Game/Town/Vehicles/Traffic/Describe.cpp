/*
 * Registers the component types of the road traffic with the engine.
 */
#include "Engine/Types/Describe.h"

void DescribeTraffic(Engine::Types& types)
{
    DESCRIBE(AISensor);
    DESCRIBE(CarAI);
    DESCRIBE(DensityController);
    DESCRIBE(SpawnVehiclesNPC);
    DESCRIBE(TrafficCar);
    DESCRIBE(TrafficController);
    DESCRIBE(VehicleNPC);
}
