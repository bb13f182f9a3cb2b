/*
 * Registers the companion item, adding its note to the fields described for ItemSO.
 */
#include "Game/Town/Items/Definitions/CompanionItemSO.h"

#include "Engine/Types/Types.h"

void DescribeCompanionItemSO(Engine::Types& types)
{
    types.Add<CompanionItemSO>("CompanionItemSO")
        .Base<ItemSO>()
        .Field("companionNote", &CompanionItemSO::companionNote);
}
