/*
 * Registers the types of the front, group by group.
 */
#include "Engine/Types/Describe.h"

void DescribeFront(Engine::Types& types)
{
    DESCRIBE(Tutorials);
    DESCRIBE(Monetisation);
    DESCRIBE(Screens);
    DESCRIBE(Multiplayer);
}
