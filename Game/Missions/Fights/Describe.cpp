/*
 * Gathers the type descriptions of the fights into one call.
 */
#include "Engine/Types/Describe.h"

void DescribeMissionsFights(Engine::Types& types)
{
    DESCRIBE(CombatZone);
}
