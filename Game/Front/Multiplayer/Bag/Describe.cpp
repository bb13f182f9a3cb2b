/*
 * Registers the bag window and its slot in one call.
 */
#include "Engine/Types/Describe.h"

void DescribeBag(Engine::Types& types)
{
    DESCRIBE(UIPlayerInventory);
    DESCRIBE(UISlot);
}
