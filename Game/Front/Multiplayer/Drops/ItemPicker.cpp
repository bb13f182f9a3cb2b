#include "Game/Front/Multiplayer/Drops/ItemPicker.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Items/PlayerInventoryModule.h"

#include <utility>

void ItemPicker::PickUp(Ref<ItemDrop> drop)
{
    auto* inventory = Object().GetComponent<PlayerInventoryModule>();
    if (!drop || drop->amount <= 0 || !inventory)
        return;
    if (HasAuthority())
        return drop->OnServerInteract(*inventory);
    // A guest has looked into his bag before he asked; what the host has of it is out of date.
    const int amount = drop->amount;
    drop->amount = 0;
    RpcPickedUp(drop->item, amount);
}

void ItemPicker::Receive(Item item, int amount)
{
    if (HasAuthority() && !IsServer())
        received.push_back({std::move(item), amount});
}

void ItemPicker::OnUpdate()
{
    auto* inventory = Object().GetComponent<PlayerInventoryModule>();
    std::erase_if(received, [inventory](const ItemSlot& slot) { return inventory->Add(slot.item, slot.amount); });
}

void DescribeItemPicker(Engine::Types& types)
{
    types.Add<ItemPicker>("ItemPicker").Base<Engine::NetworkBehaviour>();
}
