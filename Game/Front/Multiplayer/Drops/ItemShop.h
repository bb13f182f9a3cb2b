#pragma once

#include "Engine/Network/NetworkBehaviour.h"
#include "Game/Town/Items/Definitions/ItemSO.h"

#include <vector>

// Lists its goods when it starts.
class ItemShop final : public Engine::NetworkBehaviour {
public:
    std::vector<Ref<ItemSO>> items;
    Ref<SceneObject> shopItemUITemplate; // With a ShopItem.
    Ref<SceneObject> shopItemsContent;   // The parent of the entries.

    void OnStart() override;
};
