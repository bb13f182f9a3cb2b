/*
 * Registers the construction components with the engine's types.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsConstruction(Engine::Types& types)
{
    DESCRIBE(ConstructionBuildingController);
    DESCRIBE(GrowingBuilding);
}
