/*
 * Describes the garage's component to the type registry.
 */
#include "Engine/Types/Describe.h"

void DescribeGarage(Engine::Types& types)
{
    DESCRIBE(GarageController);
}
