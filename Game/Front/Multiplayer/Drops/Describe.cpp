/*
 * Puts the descriptions of drops, shops and their helpers behind one call.
 */
#include "Engine/Types/Describe.h"

void DescribeDrops(Engine::Types& types)
{
    DESCRIBE(ItemDrop);
    DESCRIBE(ItemPicker);
    DESCRIBE(ItemShop);
    DESCRIBE(ItemShopInteraction);
    DESCRIBE(ItemSpawner);
    DESCRIBE(ShopItem);
}
