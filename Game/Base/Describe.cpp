/*
 * Registers the economy's types and TakesKeys with the engine's type registry.
 */
#include "Engine/Types/Describe.h"

void DescribeGameBase(Engine::Types& types)
{
    DESCRIBE(Economy);
    DESCRIBE(TakesKeys);
}
