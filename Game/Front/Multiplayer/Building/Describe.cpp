/*
 * Registers the types of the building mode with the engine, one DESCRIBE for each.
 */
#include "Engine/Types/Describe.h"

void DescribeBuildingMode(Engine::Types& types)
{
    DESCRIBE(PlaceableSO);
    DESCRIBE(PlaceableObject);
    DESCRIBE(PropertyArea);
    DESCRIBE(UICategory);
    DESCRIBE(BSystem);
    DESCRIBE(BSystemPreview);
    DESCRIBE(BSystemUI);
    DESCRIBE(BSystemDebug);
}
