/*
 * Passes the engine's type table on to the description of QuixPluginsBinding.
 */
#include "Engine/Types/Describe.h"

void DescribeMonetisation(Engine::Types& types)
{
    DESCRIBE(QuixPluginsBinding);
}
