/*
 * Identifies an item by a hash of its definition's name plus its shelf life, and finds the
 * definition through that hash when it is first asked for. Tooltips are the definition's text with
 * the item's own time put in.
 */
#include "Game/Town/Items/Item.h"

#include "Engine/Base/Text.h"
#include "Game/Base/FillIn.h"
#include "Game/Town/Items/Definitions/ConsumableItemSO.h"

#include <fmt/format.h>

#include <bit>
#include <cmath>
#include <cstdint>

namespace {

constexpr float SecondsPerDay = 86400;

// Whole days are left out.
std::string TimeOfDay(float seconds)
{
    // Casting an infinite or NaN value to int is undefined, so those show as zero. 90061 seconds
    // leave 3661 and read 01:01:01.
    const int rest = std::isfinite(seconds) ? static_cast<int>(std::fmod(std::abs(seconds), SecondsPerDay)) : 0;
    return fmt::format("{:02}:{:02}:{:02}", rest / 3600, rest / 60 % 60, rest % 60);
}

} // namespace

Item::Item(std::string_view itemSOUniqueName, float currentShelfLifeInSeconds)
    : hash(StableHash(itemSOUniqueName))
    , currentShelfLifeInSeconds(currentShelfLifeInSeconds)
    , oldHash(hash)
{
}

Item Item::Fresh(const ItemSO& definition)
{
    const auto* food = dynamic_cast<const ConsumableItemSO*>(&definition);
    return Item(definition.uniqueName, food ? food->shelfLifeInSeconds : 0);
}

int Item::StableHash(std::string_view text)
{
    // Unsigned, because the product is meant to wrap. "A" gives 23 * 31 + 65 = 778.
    std::uint32_t result = 23;
    const auto add = [&result](std::uint32_t unit) { result = result * 31 + unit; };
    for (std::size_t position = 0; position < text.size();) {
        const char32_t character = Engine::ReadUtf8(text, position);
        if (character < 0x10000) {
            add(character);
        } else {
            // Characters above 0xFFFF count as two UTF-16 units: 0x1F600 adds 0xD83D, then 0xDE00.
            add(0xD800 + ((character - 0x10000) >> 10));
            add(0xDC00 + (character & 0x3FF));
        }
    }
    return static_cast<int>(result);
}

ItemSO* Item::itemSO() const
{
    // The hash is public and may be overwritten, so the cached definition counts only for the hash
    // it was found with. A failed look-up is repeated at the next call.
    if (!_itemSO || hash != oldHash) {
        _itemSO = ItemSO::GetItemSO(hash);
        oldHash = hash;
    }
    return _itemSO.Get();
}

std::string Item::TooltipText() const
{
    const ItemSO* definition = itemSO();
    if (!definition)
        return {};
    return FillIn(definition->GetTooltipText(), "{CURRENT_SHELF_LIFE}", TimeOfDay(currentShelfLifeInSeconds));
}

bool Item::operator==(const Item& other) const
{
    // Comparing bits lets a NaN equal itself; the cached definition plays no part.
    return hash == other.hash
        && std::bit_cast<std::uint32_t>(currentShelfLifeInSeconds)
        == std::bit_cast<std::uint32_t>(other.currentShelfLifeInSeconds);
}
