#pragma once

#include "Game/Town/Items/Definitions/UseableItemSO.h"

// A gun as an item. What the player fights with is a Weapon, and comes from the store.
class WeaponItemSO final : public UseableItemSO {
public:
    // The ammunition slot loses one, if it holds the required ammunition.
    void Use(PlayerInventoryModule& playerInventory, int slotIndex) const override;
    void OnUsed(PlayerInventoryModule&) const override { }
    // Fills in {REQUIRED_AMMO} too.
    std::string GetTooltipText() const override;

    Ref<ItemSO> _requiredAmmo; // An AmmoItemSO, or none.
    bool automatic = false;
    Ref<AudioClip> _shotSound;
};
