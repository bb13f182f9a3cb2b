/*
 * Gathers the registration of the spawner components in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeSpawners(Engine::Types& types)
{
    DESCRIBE(BotRelocate);
    DESCRIBE(BotSpawner);
    DESCRIBE(PlayerAIWrapper);
    DESCRIBE(SpawnNPC);
}
