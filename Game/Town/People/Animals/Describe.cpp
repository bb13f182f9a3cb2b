/*
 * Registers the animal types; a new one needs its line here.
 */
#include "Engine/Types/Describe.h"

void DescribeAnimals(Engine::Types& types)
{
    DESCRIBE(AnimalController);
}
