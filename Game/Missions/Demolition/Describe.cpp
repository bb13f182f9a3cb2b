/*
 * Gathers the type descriptions of the demolition components and ore deposits into one call.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsDemolition(Engine::Types& types)
{
    DESCRIBE(DemolitionBuildingPart);
    DESCRIBE(DemolitionBuildingChunk);
    DESCRIBE(DemolitionBuilding);
    DESCRIBE(BreakableBlocks);
    DESCRIBE(Cutaway);
    DESCRIBE(OreDeposit);
}
