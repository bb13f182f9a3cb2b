#pragma once

#include "Game/Town/Items/ItemContainer.h"

// Four slots of equipment, of which the first is not used, and the bag after them.
class Inventory : public ItemContainer {
public:
    static constexpr int AmmoSlot = 1;
    static constexpr int OutfitSlot = 2;
    static constexpr int CompanionSlot = 3;
    static constexpr int FirstBagSlot = 4;

    // A slot of the bag takes everything, one of the equipment its own kind.
    static bool Accepts(int index, const Item& item);

    // Into the bag. Never for an item without a definition.
    bool PossibleToAdd(Item item, int amount) const;
    // All or nothing: stacks are filled first, then empty slots.
    bool Add(Item item, int amount);
    // All or nothing, from the equipment too.
    bool Remove(Item item, int amount);
    // Fills a stack of the same item, or else changes places. False when nothing has moved.
    bool Move(int from, int to);
    // From the bag to the equipment slot of its kind, or from there to an empty slot of the bag.
    bool PutOnOrTakeOff(int index);

    // Makes the slots, unless it has some.
    void OnWake() override;

    int bagSize = 20;
    std::vector<Ref<ItemSO>> startingItems; // One of each lies in a new bag.

protected:
    Inventory() = default;
};
