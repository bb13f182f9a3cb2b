#pragma once

#include "Engine/Network/Sync/SyncVar.h"
#include "Game/Front/Multiplayer/Drops/INetInteractable.h"
#include "Game/Town/Items/Item.h"

class PlayerInventoryModule;

// Items that lie in the world. It hides on every device once it is empty.
class ItemDrop final : public Engine::NetworkBehaviour, public INetInteractable<PlayerInventoryModule> {
public:
    Engine::SyncVar<Item> item{*this};
    Engine::SyncVar<int> amount{*this};

    // All of it goes into the bag, or nothing.
    void OnServerInteract(PlayerInventoryModule& player) override;
    // If it fits, asks the host for it through the player's ItemPicker.
    void OnClientInteract(PlayerInventoryModule& player) override;
    std::string GetInfoText() const override;

    void OnStart() override;
    void OnUpdate() override;
};
