/*
 * Gathers the descriptions of the people's component types into one call.
 */
#include "Engine/Types/Describe.h"

void DescribePeople(Engine::Types& types)
{
    DESCRIBE(AIWaypointSystem);
    DESCRIBE(Animals);
    DESCRIBE(CombatZone);
    DESCRIBE(PlayerAI);
    DESCRIBE(Spawners);
    DESCRIBE(PlayerAiSensor);
}
