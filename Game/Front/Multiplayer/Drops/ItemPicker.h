#pragma once

#include "Engine/Network/Sync/RemoteCall.h"
#include "Game/Front/Multiplayer/Drops/ItemDrop.h"
#include "Game/Town/Items/ItemSlot.h"

#include <vector>

// Beside a player's inventory. A drop belongs to nobody, so the wish to pick it up travels as a command of the body:
// the host then knows whose bag is meant.
class ItemPicker final : public Engine::NetworkBehaviour {
public:
    Engine::Command<Ref<ItemDrop>> CmdPickUp{*this, "CmdPickUp", &ItemPicker::PickUp};

    void OnUpdate() override;

private:
    void PickUp(Ref<ItemDrop> drop);
    void Receive(Item item, int amount);

    // Slots are not synchronised: a player on another device has a bag of his own to fill.
    Engine::ClientCall<Item, int> RpcPickedUp{*this, "RpcPickedUp", &ItemPicker::Receive};
    std::vector<ItemSlot> received; // Waits for room: the bag may have filled since he asked.
};
