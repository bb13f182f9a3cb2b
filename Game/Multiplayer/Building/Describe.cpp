/*
 * Registers the building mode's types with the engine in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeBuildingMode(Engine::Types& types)
{
    DESCRIBE(PlaceableSO);
    DESCRIBE(PropertyArea);
    DESCRIBE(BSystem);
    DESCRIBE(BSystemUI);
}
