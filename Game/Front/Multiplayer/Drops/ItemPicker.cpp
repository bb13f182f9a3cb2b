#include "Game/Front/Multiplayer/Drops/ItemPicker.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Items/PlayerInventoryModule.h"

void ItemPicker::PickUp(Ref<ItemDrop> drop)
{
    auto* inventory = Object().GetComponent<PlayerInventoryModule>();
    if (!drop || !inventory)
        return;
    const int before = drop->amount;
    drop->OnServerInteract(*inventory);
    if (drop->amount != before)
        RpcPickedUp(drop->item, before);
}

void ItemPicker::Receive(Item item, int amount)
{
    auto* inventory = Object().GetComponent<PlayerInventoryModule>();
    if (inventory && HasAuthority() && !IsServer())
        inventory->Add(item, amount);
}

void DescribeItemPicker(Engine::Types& types)
{
    types.Add<ItemPicker>("ItemPicker").Base<Engine::NetworkBehaviour>();
}
