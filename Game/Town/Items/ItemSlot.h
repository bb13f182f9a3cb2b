#pragma once

#include "Game/Town/Items/Item.h"

#include <string>

// A stack of equal items.
struct ItemSlot {
    bool IsEmpty() const { return amount <= 0; }
    // How many more fit; 0 for an item without a definition.
    int Room() const;
    // Both return by how many the amount has changed. A slot that empties forgets its item.
    int IncreaseBy(int value);
    int DecreaseBy(int value);
    // The item's, with {AMOUNT} filled in.
    std::string TooltipText() const;

    bool operator==(const ItemSlot&) const = default;

    Item item;
    int amount = 0;
};
