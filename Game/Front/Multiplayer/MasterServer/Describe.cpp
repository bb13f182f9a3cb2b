/*
 * Registers the master server types together, the manager before the client that derives from it.
 */
#include "Engine/Types/Describe.h"

void DescribeMasterServer(Engine::Types& types)
{
    DESCRIBE(InstanceInfo);
    DESCRIBE(MSManager);
    DESCRIBE(MSClient);
}
