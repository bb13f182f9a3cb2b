/*
 * Hands the description of the vehicle skin component to the engine's types.
 */
#include "Engine/Types/Describe.h"

void DescribeSkins(Engine::Types& types)
{
    DESCRIBE(SkinsController);
}
