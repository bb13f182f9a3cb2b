/*
 * Turns the values that the shop has filled in into the texts, colour and picture of the entry.
 * They are read once, so a later change shows only after another call of SetUpItem.
 */
#include "Game/Front/Multiplayer/Drops/ShopItem.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Items/ConfigurationSO.h"
#include "UI/Controls/Label.h"

void ShopItem::SetUpItem()
{
    // The item's own text key goes before itemName, which also steps in when that key is empty.
    if (itemSO && !itemSO->nameTextKey.empty())
        itemNameText->SetText(itemSO->nameTextKey);
    else
        itemNameText->SetTextDirectly(itemName);
    itemPriceText->SetTextDirectly(std::to_string(itemPrice) + "$");
    itemImage->texture = itemSprite;
    // Null for a text that names no Rarity: the badge keeps its colour and the text is shown as it
    // stands.
    const auto* rarity = Engine::TypeOf<Rarity>().MemberNamed(itemRarity);
    if (rarity)
        rarityImage->color = rarityConfiguration->ColorOf(static_cast<Rarity>(rarity->value));
    if (rarity && static_cast<Rarity>(rarity->value) != Rarity::None)
        itemRarityText->SetText("rarity." + itemRarity);
    else
        itemRarityText->SetTextDirectly(itemRarity);
    Object().SetLocalScale(Scale);
}

void DescribeShopItem(Engine::Types& types)
{
    types.Add<ShopItem>("ShopItem")
        .Base<Engine::NetworkBehaviour>()
        .Field("rarityConfiguration", &ShopItem::rarityConfiguration)
        .Field("rarityImage", &ShopItem::rarityImage)
        .Field("itemImage", &ShopItem::itemImage)
        .Field("itemNameText", &ShopItem::itemNameText)
        .Field("itemRarityText", &ShopItem::itemRarityText)
        .Field("itemPriceText", &ShopItem::itemPriceText)
        .Field("Scale", &ShopItem::Scale)
        .Operation("BuyItem", &ShopItem::BuyItem);
}
