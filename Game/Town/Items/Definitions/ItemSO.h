#pragma once

#include "Game/Base/Names.h"
#include "Game/Town/Items/Definitions/SONAlloc.h"

#include <string>

enum class Rarity { None, Common, Rare, Unique };
enum class WeaponType { Item, Handgun, HeavyGun, AssaultRifle };

// "None", "Common", "Rare" or "Unique".
std::string NameOf(Rarity rarity);

// The definition of an item: a file in Content/Items, whose "type" names this class or one of its kinds.
class ItemSO : public SONAlloc {
public:
    // None for a hash that no definition has.
    static ItemSO* GetItemSO(int hash);
    // Builds the register anew; the first look-up does so by itself. Of two definitions with one name or one hash the
    // first stays, and the other is logged.
    static void Load();

    // Corrects what was authored; called when the file has been read.
    virtual void OnValidate();
    // With {NAME}, {PRICE} and {SELL_PRICE} filled in.
    virtual std::string GetTooltipText() const;

    std::string uniqueName;
    std::string nameTextKey;        // Given: of the translation that a shop shows for the name.
    Ref<SceneObject> modelTemplate; // What lies in the world.
    Ref<Texture> sprite;
    int stackSize = 1;
    std::string tooltipText;    // With placeholders.
    std::string tooltipTextKey; // Given: of the translation that stands in for it.
    Rarity rarity = Rarity::None;
    int price = 0;
    int sellPrice = 0;
    WeaponType weaponType = WeaponType::Item;
};
