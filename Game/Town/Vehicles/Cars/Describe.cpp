/*
 * Registers the car component types with the engine's type registry.
 */
#include "Engine/Types/Describe.h"

void DescribeCars(Engine::Types& types)
{
    DESCRIBE(EngineSound);
    DESCRIBE(CarController);
    DESCRIBE(TyreSkid);
}
