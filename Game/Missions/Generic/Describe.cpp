/*
 * Gathers the type descriptions of the generic missions and their enemy forces into one call.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsGeneric(Engine::Types& types)
{
    DESCRIBE(EnemyForces);
    DESCRIBE(MissionGenericBase);
    DESCRIBE(MissionConstruction);
    DESCRIBE(MissionDemolition);
    DESCRIBE(MissionGeneric);
    DESCRIBE(MissionGenericMMA);
    DESCRIBE(MissionGenericShooting);
}
