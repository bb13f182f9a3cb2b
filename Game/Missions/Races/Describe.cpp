/*
 * Gathers the type descriptions of the race components in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsRaces(Engine::Types& types)
{
    DESCRIBE(MissionGenericRacing);
    DESCRIBE(MissionRacingFinishLineTrigger);
    DESCRIBE(MissionRacingVehicle);
}
