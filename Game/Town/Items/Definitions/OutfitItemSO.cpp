/*
 * Registers the outfit item as an ItemSO with a style text.
 */
#include "Game/Town/Items/Definitions/OutfitItemSO.h"

#include "Engine/Types/Types.h"

void DescribeOutfitItemSO(Engine::Types& types)
{
    types.Add<OutfitItemSO>("OutfitItemSO").Base<ItemSO>().Field("outfitStyle", &OutfitItemSO::outfitStyle);
}
