/*
 * Describes the proximity components to the type registry in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeShellProximity(Engine::Types& types)
{
    DESCRIBE(DestroyByDistance);
    DESCRIBE(DynamicActivator);
    DESCRIBE(ScaleOnProximity);
}
