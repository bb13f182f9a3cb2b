/*
 * Registers the town's groups of types with the engine.
 */
#include "Engine/Types/Describe.h"

void DescribeTown(Engine::Types& types)
{
    DESCRIBE(RewardSpots);
    DESCRIBE(Shell);
    DESCRIBE(People);
    DESCRIBE(Grounds);
    DESCRIBE(Vehicles);
    DESCRIBE(Items);
}
