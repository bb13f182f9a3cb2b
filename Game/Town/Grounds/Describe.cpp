/*
 * Registers buildings, terraces, streets and land with the type table.
 */
#include "Engine/Types/Describe.h"

void DescribeGrounds(Engine::Types& types)
{
    DESCRIBE(Building);
    DESCRIBE(Terrace);
    DESCRIBE(Streets);
    DESCRIBE(Land);
}
