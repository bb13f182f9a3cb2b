/*
 * Gathers the type descriptions of the clear-area components under one call.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsGroundClearArea(Engine::Types& types)
{
    DESCRIBE(ClearAreaController);
    DESCRIBE(ClearAreaMovingPart);
    DESCRIBE(ClearAreaTargetZone);
    DESCRIBE(MudPit);
}
