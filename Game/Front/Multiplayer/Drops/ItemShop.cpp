/*
 * Fills the shop's list once at the start, with one entry cloned for each item definition. Each
 * entry gets a fresh item and a copy of what it has to show, such as name, rarity, sprite and
 * price.
 */
#include "Game/Front/Multiplayer/Drops/ItemShop.h"

#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Drops/ShopItem.h"

void ItemShop::OnStart()
{
    for (const Ref<ItemSO>& definition : items) {
        if (!definition)
            continue;
        // Needs a template that is set and carries a ShopItem, as neither is checked.
        ShopItem& entry = *Clone(*shopItemUITemplate, {.parent = shopItemsContent.Get()}).GetComponent<ShopItem>();
        entry.itemSO = definition;
        entry.item = Item::Fresh(*definition);
        // One entry stands for a full stack.
        entry.amount = definition->stackSize;
        entry.itemName = definition->uniqueName;
        entry.itemRarity = NameOf(definition->rarity);
        entry.itemSprite = definition->sprite;
        entry.itemPrice = definition->price;
        // Comes last, when the entry's fields hold this definition's values.
        entry.SetUpItem();
    }
}

void DescribeItemShop(Engine::Types& types)
{
    types.Add<ItemShop>("ItemShop")
        .Base<Engine::NetworkBehaviour>()
        .Field("items", &ItemShop::items)
        .Field("shopItemUITemplate", &ItemShop::shopItemUITemplate)
        .Field("shopItemsContent", &ItemShop::shopItemsContent);
}
