/*
 * Passes the type registry on to VehicleDriver, the only entry here.
 */
#include "Engine/Types/Describe.h"

void DescribeMachines(Engine::Types& types)
{
    DESCRIBE(VehicleDriver);
}
