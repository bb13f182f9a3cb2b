/*
 * Shows a dropped item's model and hands its contents to a player. The client's side only checks
 * for room and sends the wish; the host's side empties the drop, and the synchronised amount then
 * hides it.
 */
#include "Game/Front/Multiplayer/Drops/ItemDrop.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Drops/ItemPicker.h"
#include "Game/Town/Items/PlayerInventoryModule.h"

void ItemDrop::OnStart()
{
    if (const ItemSO* definition = item->itemSO(); definition && definition->modelTemplate)
        Clone(*definition->modelTemplate, {.parent = &Object()});
}

void ItemDrop::OnUpdate()
{
    if (amount <= 0)
        Object().SetActive(false);
}

void ItemDrop::OnServerInteract(PlayerInventoryModule& player)
{
    // The amount falls to 0 only once the bag has taken everything, so a full bag leaves the drop
    // as it was.
    if (player.Add(item, amount))
        amount = 0;
}

void ItemDrop::OnClientInteract(PlayerInventoryModule& player)
{
    const auto* picker = player.Object().GetComponent<ItemPicker>();
    if (picker && player.PossibleToAdd(item, amount))
        picker->CmdPickUp(this);
}

std::string ItemDrop::GetInfoText() const
{
    const ItemSO* definition = item->itemSO();
    if (amount <= 0 || !definition)
        return "???";
    // A single item shows its bare name; three of them show the name followed by (3).
    return amount == 1 ? definition->uniqueName : Format("{0} ({1})", definition->uniqueName, amount.Get());
}

void DescribeItemDrop(Engine::Types& types)
{
    types.Add<ItemDrop>("ItemDrop").Base<Engine::NetworkBehaviour>();
}
