/*
 * Hands the types of hosting, instances and spawn points to the registry.
 */
#include "Engine/Types/Describe.h"

void DescribeHost(Engine::Types& types)
{
    DESCRIBE(CustomNetworkManager);
    DESCRIBE(CustomNetManager);
    DESCRIBE(CustomInterestManagement);
    DESCRIBE(CustomNetAuthenticator);
    DESCRIBE(RunLocalHostManager);
    DESCRIBE(Instance);
    DESCRIBE(PlayerSpawnPoint);
}
