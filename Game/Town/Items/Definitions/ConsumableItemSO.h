/*
 * Defines food, whose effect on nutrition and whose removal from the slot are separate steps.
 */
#pragma once

#include "Game/Town/Items/Definitions/UseableItemSO.h"

class PlayerNutritionModule;

// Food.
class ConsumableItemSO final : public UseableItemSO {
public:
    // Leaves the inventory alone; Use is what takes one.
    void ApplyEffects(PlayerNutritionModule& playerNutrition) const;

    // The slot loses one.
    void Use(PlayerInventoryModule& playerInventory, int slotIndex) const override;
    void OnUsed(PlayerInventoryModule&) const override { }
    // Fills in {NUTRITION} too.
    std::string GetTooltipText() const override;

    int nutrition = 0;
    float shelfLifeInSeconds = 0;
};
