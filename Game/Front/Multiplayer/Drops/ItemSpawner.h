#pragma once

#include "Game/Town/Items/Definitions/ItemSO.h"

class ItemDrop;

// Lays one drop down when it starts on a server, and takes it away with itself.
class ItemSpawner final : public Component {
public:
    Ref<ItemSO> itemSO;
    int amount = 1; // At least 1; of a useable item just 1.

    void OnWake() override;
    void OnStart() override;
    void OnDestroyed() override;

private:
    Ref<ItemDrop> _spawned;
};
