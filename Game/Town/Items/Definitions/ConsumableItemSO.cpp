/*
 * Applies food to the player's nutrition, takes it from its slot and shows its value in the
 * tooltip. Feeding and taking are separate calls.
 */
#include "Game/Town/Items/Definitions/ConsumableItemSO.h"

#include "Engine/Types/Types.h"
#include "Game/Base/FillIn.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/Character/PlayerNutritionModule.h"

#include <algorithm>

namespace {

constexpr int FullyFed = 100;

} // namespace

void ConsumableItemSO::ApplyEffects(PlayerNutritionModule& playerNutrition) const
{
    // 95 and 10 give 100, not 105.
    playerNutrition.value = std::min(playerNutrition.value + nutrition, FullyFed);
}

void ConsumableItemSO::Use(PlayerInventoryModule& playerInventory, int slotIndex) const
{
    // An index without a slot changes nothing.
    if (ItemSlot* slot = playerInventory.SlotAt(slotIndex))
        slot->DecreaseBy(1);
}

std::string ConsumableItemSO::GetTooltipText() const
{
    // A minus comes from the number itself: 5 shows as +5, -5 as -5 and 0 as 0.
    return FillIn(ItemSO::GetTooltipText(), "{NUTRITION}", (nutrition > 0 ? "+" : "") + std::to_string(nutrition));
}

void DescribeConsumableItemSO(Engine::Types& types)
{
    types.Add<ConsumableItemSO>("ConsumableItemSO")
        .Base<UseableItemSO>()
        .Field("nutrition", &ConsumableItemSO::nutrition)
        .Field("shelfLifeInSeconds", &ConsumableItemSO::shelfLifeInSeconds);
}
