#include "Engine/Types/Describe.h"

void DescribeMissionsCargo(Engine::Types& types)
{
    DESCRIBE(CargoLoadParticleEffect);
    DESCRIBE(TransportingVehicleController);
}
