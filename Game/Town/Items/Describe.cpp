/*
 * Registers the item types in one call, with ItemSO, UseableItemSO, ItemContainer and Inventory
 * ahead of the types that name them as base.
 */
#include "Engine/Types/Describe.h"

void DescribeItems(Engine::Types& types)
{
    DESCRIBE(ConfigurationSO);
    DESCRIBE(ItemSO);
    DESCRIBE(AmmoItemSO);
    DESCRIBE(CompanionItemSO);
    DESCRIBE(OutfitItemSO);
    DESCRIBE(UseableItemSO);
    DESCRIBE(ConsumableItemSO);
    DESCRIBE(WeaponItemSO);
    DESCRIBE(ItemContainer);
    DESCRIBE(Inventory);
    DESCRIBE(PlayerInventoryModule);
}
