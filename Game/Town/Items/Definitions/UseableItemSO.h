#pragma once

#include "Game/Town/Items/Definitions/ItemSO.h"

class PlayerInventoryModule;

// An item that does something. It never stacks.
class UseableItemSO : public ItemSO {
public:
    // No kind can yet: the game has no control that uses an item.
    virtual bool CanBeUsed(const PlayerInventoryModule& playerInventory, int slotIndex) const;
    // Takes from the inventory what one use costs.
    virtual void Use(PlayerInventoryModule& playerInventory, int slotIndex) const;
    virtual void OnUsed(PlayerInventoryModule& playerInventory) const = 0;

    void OnValidate() override;

    float cooldownInSeconds = 0;
    std::string cooldownTag;
};
