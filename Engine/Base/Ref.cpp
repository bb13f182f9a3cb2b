/*
 * Each Tracked holds a slot in one table of generations, and a Ref remembers the slot with the
 * generation it found there. Forgetting raises that number, so older Refs stop matching, and a
 * later object can take the slot.
 */
#include "Engine/Base/Ref.h"

#include <cstdlib>
#include <new>
#include <stdexcept>
#include <vector>

namespace Engine {
namespace {

// Grown by doubling. Never shrinks, and stays until the process ends: statics may hold references.
std::uint32_t capacity = 0;
std::uint32_t used = 0;

std::vector<std::uint32_t>& FreeSlots()
{
    static auto* slots = new std::vector<std::uint32_t>;
    return *slots;
}

std::uint32_t TakeSlot()
{
    auto& freeSlots = FreeSlots();
    if (!freeSlots.empty()) {
        const std::uint32_t slot = freeSlots.back();
        freeSlots.pop_back();
        return slot;
    }
    if (used == capacity) {
        const std::uint32_t larger = capacity ? capacity * 2 : 4096;
        auto* memory =
            static_cast<std::uint32_t*>(std::realloc(TrackedSlots::generations, larger * sizeof(std::uint32_t)));
        // A failed realloc leaves the old table valid, so generations is replaced only after this
        // test.
        if (!memory)
            throw std::bad_alloc();
        // New slots start at 1, because a Place with generation 0 reads as none.
        for (std::uint32_t i = capacity; i < larger; i++)
            memory[i] = 1;
        TrackedSlots::generations = memory;
        capacity = larger;
    }
    return used++;
}

constexpr std::uint32_t Forgotten = UINT32_MAX;

} // namespace

std::uint32_t* TrackedSlots::generations = nullptr;

TrackedSlots::Place TrackedSlots::PlaceOf(const Tracked& tracked)
{
    return tracked.slot == Forgotten ? Place() : Place{tracked.slot, generations[tracked.slot]};
}

void TrackedSlots::ThrowNone()
{
    throw std::logic_error("A reference was used that is empty or whose target was destroyed.");
}

Tracked::Tracked()
    : slot(TakeSlot())
{
}

Tracked::~Tracked()
{
    Forget();
}

void Tracked::Forget()
{
    // A class may forget early; the destructor then comes here again and must not free the slot
    // twice.
    if (slot == Forgotten)
        return;
    // A slot whose number wraps to 0 is retired, since reuse would repeat generations that old
    // Refs may still hold.
    if (++TrackedSlots::generations[slot] != 0)
        FreeSlots().push_back(slot);
    slot = Forgotten;
}

} // namespace Engine
