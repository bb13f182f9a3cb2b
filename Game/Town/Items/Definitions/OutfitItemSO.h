#pragma once

#include "Game/Town/Items/Definitions/ItemSO.h"

// In the outfit slot, it dresses the body in the outfit of its unique name.
class OutfitItemSO final : public ItemSO {
public:
    std::string outfitStyle;
};
