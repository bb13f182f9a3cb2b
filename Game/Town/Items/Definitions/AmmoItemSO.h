#pragma once

#include "Game/Town/Items/Definitions/ItemSO.h"

// What a weapon takes from the ammunition slot.
class AmmoItemSO final : public ItemSO {
public:
    float damage = 0;
};
