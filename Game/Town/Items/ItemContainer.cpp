/*
 * Gives checked access to a list of slots, by index or by the unique name of the item inside.
 */
#include "Game/Town/Items/ItemContainer.h"

#include "Engine/Types/Types.h"

ItemSlot* ItemContainer::SlotAt(int index)
{
    // The pointer goes into the vector, so it must not be kept across a resize or replacement of
    // the slots.
    return index >= 0 && index < std::ssize(slots) ? &slots[static_cast<std::size_t>(index)] : nullptr;
}

ItemSO* ItemContainer::DefinitionAt(int index) const
{
    if (index < 0 || index >= std::ssize(slots))
        return nullptr;
    const ItemSlot& slot = slots[static_cast<std::size_t>(index)];
    return slot.IsEmpty() ? nullptr : slot.item.itemSO();
}

int ItemContainer::GetSlotIndex(std::string_view itemSOUniqueName) const
{
    for (int i = 0; i < std::ssize(slots); i++) {
        // Empty slots and unknown items have no definition and are passed over.
        if (const ItemSO* definition = DefinitionAt(i); definition && definition->uniqueName == itemSOUniqueName)
            return i;
    }
    return -1;
}

void DescribeItemContainer(Engine::Types& types)
{
    types.Add<ItemContainer>("ItemContainer").Base<Component>();
}
