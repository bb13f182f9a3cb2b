/*
 * Passes the type registry on to Machines, Pads and Skins.
 */
#include "Engine/Types/Describe.h"

void DescribeVehicles(Engine::Types& types)
{
    DESCRIBE(Machines);
    DESCRIBE(Pads);
    DESCRIBE(Skins);
}
