#pragma once

#include "Engine/Network/NetworkBehaviour.h"
#include "Game/Town/Items/Item.h"

namespace Halvern::UI {
class Label;
}
class ConfigurationSO;

// One entry in the list of an ItemShop.
class ShopItem final : public Engine::NetworkBehaviour {
public:
    // Shows what the shop has filled in.
    void SetUpItem();
    // Nothing is for sale yet.
    void BuyItem() { }

    Ref<ConfigurationSO> rarityConfiguration;
    Ref<Picture> rarityImage;
    Ref<Picture> itemImage;
    Ref<Halvern::UI::Label> itemNameText;
    Ref<Halvern::UI::Label> itemRarityText;
    Ref<Halvern::UI::Label> itemPriceText;
    Vector3 Scale = Vector3::One();

    // Filled in by the shop.
    Ref<ItemSO> itemSO;
    Item item;
    int amount = 0;
    std::string itemName;
    std::string itemRarity; // The name of a Rarity; any other text leaves the badge its colour.
    Ref<Texture> itemSprite;
    int itemPrice = 0;
};
