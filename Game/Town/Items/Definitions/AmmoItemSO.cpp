/*
 * Registers ammunition, adding its damage to the fields of ItemSO.
 */
#include "Game/Town/Items/Definitions/AmmoItemSO.h"

#include "Engine/Types/Types.h"

void DescribeAmmoItemSO(Engine::Types& types)
{
    types.Add<AmmoItemSO>("AmmoItemSO").Base<ItemSO>().Field("damage", &AmmoItemSO::damage);
}
