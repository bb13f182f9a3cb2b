#pragma once

#include "Game/Town/Items/Definitions/ItemSO.h"

#include <string>
#include <string_view>
#include <tuple>

// One thing that can be carried: a small value that names its definition by a hash.
struct Item {
    Item() = default;
    explicit Item(std::string_view itemSOUniqueName, float currentShelfLifeInSeconds = 0);
    // With the whole shelf life of its kind.
    static Item Fresh(const ItemSO& definition);

    // The same on every device: over the text's UTF-16 units.
    static int StableHash(std::string_view text);

    // None for the empty item and for a hash that is not known here.
    ItemSO* itemSO() const;
    // The definition's, with {CURRENT_SHELF_LIFE} filled in. Empty without a definition.
    std::string TooltipText() const;

    // Equal items stack.
    bool operator==(const Item& other) const;

    static constexpr auto WireFields() { return std::tuple(&Item::hash, &Item::currentShelfLifeInSeconds); }

    int hash = 0;
    float currentShelfLifeInSeconds = 0;

private:
    mutable Ref<ItemSO> _itemSO;
    mutable int oldHash = 0; // For which _itemSO was looked up.
};
