#pragma once

#include "Game/Town/Items/ItemSlot.h"

#include <string_view>
#include <vector>

// Something with slots. They are this device's own: nothing sends them.
class ItemContainer : public Component {
public:
    // None outside the list.
    ItemSlot* SlotAt(int index);
    // None outside the list, for an empty slot and for an unknown item.
    ItemSO* DefinitionAt(int index) const;
    // The first slot that holds such an item; -1 when none does.
    int GetSlotIndex(std::string_view itemSOUniqueName) const;

    std::vector<ItemSlot> slots;

protected:
    ItemContainer() = default;
};
