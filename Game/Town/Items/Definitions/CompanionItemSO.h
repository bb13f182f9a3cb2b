#pragma once

#include "Game/Town/Items/Definitions/ItemSO.h"

// In the companion slot, it calls the companion of its unique name.
class CompanionItemSO final : public ItemSO {
public:
    std::string companionNote;
};
