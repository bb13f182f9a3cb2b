/*
 * Changes a stack's amount within its limits and reports the real change, which callers use to
 * carry the remainder on.
 */
#include "Game/Town/Items/ItemSlot.h"

#include "Game/Base/FillIn.h"

#include <algorithm>

int ItemSlot::Room() const
{
    const ItemSO* definition = item.itemSO();
    // An amount above the stack size gives 0, not a negative room, which would break the clamp in
    // IncreaseBy.
    return definition ? std::max(definition->stackSize - amount, 0) : 0;
}

int ItemSlot::IncreaseBy(int value)
{
    const int added = std::clamp(value, 0, Room());
    amount += added;
    return added;
}

int ItemSlot::DecreaseBy(int value)
{
    const int removed = std::clamp(value, 0, std::max(amount, 0));
    amount -= removed;
    // Resets the item too, so an emptied slot equals a new one.
    if (IsEmpty())
        *this = {};
    return removed;
}

std::string ItemSlot::TooltipText() const
{
    return FillIn(item.TooltipText(), "{AMOUNT}", std::to_string(amount));
}
