/*
 * Passes the engine's type table on to the waypoint system and PlayerAI.
 */
#include "Engine/Types/Describe.h"

void DescribePeople(Engine::Types& types)
{
    DESCRIBE(AIWaypointSystem);
    DESCRIBE(PlayerAI);
}
