/*
 * Supplies the defaults of items that can be used: they refuse use, cost nothing and lie one to a
 * slot.
 */
#include "Game/Town/Items/Definitions/UseableItemSO.h"

#include "Engine/Types/Types.h"

bool UseableItemSO::CanBeUsed(const PlayerInventoryModule&, int) const
{
    return false;
}

void UseableItemSO::Use(PlayerInventoryModule&, int) const { }

void UseableItemSO::OnValidate()
{
    // Overwrites any size from the file, so ItemSlot::Room never offers a filled slot more.
    stackSize = 1;
}

void DescribeUseableItemSO(Engine::Types& types)
{
    types.Add<UseableItemSO>("UseableItemSO")
        .Base<ItemSO>()
        .Field("cooldownInSeconds", &UseableItemSO::cooldownInSeconds)
        .Field("cooldownTag", &UseableItemSO::cooldownTag);
}
