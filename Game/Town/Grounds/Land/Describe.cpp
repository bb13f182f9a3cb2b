/*
 * Registers the land's components, Placer before the kinds based on it.
 */
#include "Engine/Types/Describe.h"

void DescribeLand(Engine::Types& types)
{
    DESCRIBE(Landscape);
    DESCRIBE(GroundPatch);
    DESCRIBE(Placer);
    DESCRIBE(Row);
    DESCRIBE(Scatter);
}
