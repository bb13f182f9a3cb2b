#pragma once

#include "Game/Multiplayer/Items/Definitions/ItemSO.h"

// What a weapon takes from the ammunition slot.
class AmmoItemSO final : public ItemSO {
public:
    float damage = 0;
};
