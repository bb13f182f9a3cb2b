#include "Engine/Types/Describe.h"

void DescribeMissionsCargo(Engine::Types& types)
{
    DESCRIBE(CargoLoadParticleEffect);
    DESCRIBE(MissionsCargoShredder);
    DESCRIBE(TippingBed);
    DESCRIBE(TransportingGrid);
    DESCRIBE(TransportingLoadingMaterialsTrigger);
    DESCRIBE(TransportingMaterial);
    DESCRIBE(TransportingVehicleController);
    DESCRIBE(WarehouseController);
}
