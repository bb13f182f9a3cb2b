/*
 * Registers the cargo types with the engine, those of the shredder through their own function.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsCargo(Engine::Types& types)
{
    DESCRIBE(MissionsCargoShredder);
    DESCRIBE(TransportingGrid);
    DESCRIBE(TransportingLoadingMaterialsTrigger);
    DESCRIBE(TransportingMaterial);
    DESCRIBE(WarehouseController);
}
