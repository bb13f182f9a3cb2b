#include "Engine/Types/Describe.h"

void DescribeBag(Engine::Types& types)
{
    DESCRIBE(PlayerInventoryModule);
    DESCRIBE(UIPlayerInventory);
    DESCRIBE(UISlot);
}
