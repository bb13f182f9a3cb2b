#include "Engine/Types/Describe.h"

void DescribeMissionsDemolition(Engine::Types& types)
{
    DESCRIBE(DemolitionBuildingPart);
    DESCRIBE(DemolitionBuildingChunk);
    DESCRIBE(DemolitionBuilding);
    DESCRIBE(DemolitionRigidbodyController);
    DESCRIBE(DemolitionRigidbodyActivator);
    DESCRIBE(DemolitionVehicleController);
    DESCRIBE(DestroyObjects);
    DESCRIBE(BreakableBlocks);
    DESCRIBE(Cutaway);
    DESCRIBE(OreDeposit);
}
