/*
 * Keeps equipment and bag in one list of slots and moves stacks between them. Add and Remove first
 * count over the slots and change them only when the whole amount fits or is there. Move asks
 * Accepts before anything lands in a slot, and PutOnOrTakeOff is built on Move.
 */
#include "Game/Town/Items/Inventory.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Items/Definitions/AmmoItemSO.h"
#include "Game/Town/Items/Definitions/CompanionItemSO.h"
#include "Game/Town/Items/Definitions/OutfitItemSO.h"

#include <algorithm>
#include <cstdint>
#include <span>
#include <utility>

namespace {

auto BagOf(auto& slots)
{
    // Before OnWake the list may be shorter than the equipment, and a span must not start past its
    // end.
    return std::span(slots).subspan(std::min<std::size_t>(Inventory::FirstBagSlot, slots.size()));
}

// The emptiness test is needed because a cleared slot still carries a default item, which equals
// any other default item.
bool Holds(const ItemSlot& slot, const Item& item)
{
    return !slot.IsEmpty() && slot.item == item;
}

} // namespace

bool Inventory::Accepts(int index, const Item& item)
{
    switch (index) {
    case AmmoSlot:
        return dynamic_cast<const AmmoItemSO*>(item.itemSO());
    case OutfitSlot:
        return dynamic_cast<const OutfitItemSO*>(item.itemSO());
    case CompanionSlot:
        return dynamic_cast<const CompanionItemSO*>(item.itemSO());
    default:
        // Refuses the unused slot 0 and negative numbers. There is no upper limit here; Move
        // checks that through SlotAt.
        return index >= FirstBagSlot;
    }
}

void Inventory::OnWake()
{
    // Slots that were handed over before waking must survive, and they get no starting items on
    // top.
    if (!slots.empty())
        return;
    slots.resize(static_cast<std::size_t>(FirstBagSlot) + static_cast<std::size_t>(std::max(bagSize, 0)));
    for (const Ref<ItemSO>& definition : startingItems) {
        if (definition)
            Add(Item::Fresh(*definition), 1);
    }
}

bool Inventory::PossibleToAdd(Item item, int amount) const
{
    const ItemSO* definition = item.itemSO();
    if (!definition)
        return false;
    // Wide enough that many large stack sizes cannot overflow the sum.
    std::int64_t room = 0;
    for (const ItemSlot& slot : BagOf(slots)) {
        if (slot.IsEmpty())
            room += definition->stackSize;
        else if (slot.item == item)
            room += slot.Room();
        if (room >= amount)
            return true;
    }
    return false;
}

bool Inventory::Add(Item item, int amount)
{
    if (!PossibleToAdd(item, amount))
        return false;
    for (ItemSlot& slot : BagOf(slots)) {
        if (Holds(slot, item))
            amount -= slot.IncreaseBy(amount);
    }
    // What the stacks could not take opens new ones. With a stack size of 10, adding 15 to a stack
    // of 7 puts 3 there, then 10 and 2 into two empty slots.
    for (ItemSlot& slot : BagOf(slots)) {
        if (amount > 0 && slot.IsEmpty()) {
            slot = {item, 0};
            amount -= slot.IncreaseBy(amount);
        }
    }
    return true;
}

// The item is taken by value: a caller may pass that of a slot, which DecreaseBy resets when the
// slot runs empty.
bool Inventory::Remove(Item item, int amount)
{
    std::int64_t held = 0;
    for (const ItemSlot& slot : slots)
        held += Holds(slot, item) ? slot.amount : 0;
    if (amount < 0 || held < amount)
        return false;
    for (ItemSlot& slot : slots) {
        if (Holds(slot, item))
            amount -= slot.DecreaseBy(amount);
    }
    return true;
}

bool Inventory::Move(int from, int to)
{
    ItemSlot* source = SlotAt(from);
    ItemSlot* target = SlotAt(to);
    if (!source || !target || source == target || source->IsEmpty() || !Accepts(to, source->item))
        return false;
    // Only what fits leaves the source: 5 moved onto 8 of 10 leaves 3 behind. A full stack falls
    // through to the swap.
    if (Holds(*target, source->item) && target->Room() > 0)
        return source->DecreaseBy(target->IncreaseBy(source->amount)) > 0;
    // In a swap the target's item goes back to the source, so that slot must accept it as well.
    if (!target->IsEmpty() && !Accepts(from, target->item))
        return false;
    std::swap(*source, *target);
    return true;
}

bool Inventory::PutOnOrTakeOff(int index)
{
    // Accepts turns down the wrong kinds, so at most the fitting slot takes it.
    if (index >= FirstBagSlot)
        return Move(index, AmmoSlot) || Move(index, OutfitSlot) || Move(index, CompanionSlot);
    for (int i = FirstBagSlot; i < std::ssize(slots); i++) {
        if (SlotAt(i)->IsEmpty())
            return Move(index, i);
    }
    return false;
}

void DescribeInventory(Engine::Types& types)
{
    types.Add<Inventory>("Inventory")
        .Base<ItemContainer>()
        .Field("bagSize", &Inventory::bagSize)
        .Field("startingItems", &Inventory::startingItems);
}
