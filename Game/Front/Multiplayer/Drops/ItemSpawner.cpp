/*
 * On an active server, lays down one drop at the spawner's own place, fills it and only then
 * announces it to the network. The amount is put in range on waking, before the start reads it.
 */
#include "Game/Front/Multiplayer/Drops/ItemSpawner.h"

#include "Engine/Network/Network.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Drops/ItemDrop.h"
#include "Game/Town/Items/ConfigurationSO.h"
#include "Game/Town/Items/Definitions/UseableItemSO.h"

void ItemSpawner::OnWake()
{
    // 0 and -3 both become 1, and so does 5 of a useable item.
    if (amount < 1 || dynamic_cast<const UseableItemSO*>(itemSO.Get()))
        amount = 1;
}

void ItemSpawner::OnStart()
{
    const ConfigurationSO* configuration = ConfigurationSO::Instance();
    if (!Engine::Network::IsServerActive() || !configuration || !itemSO)
        return;
    SceneObject& drop = Clone(*configuration->itemDropTemplate, Object().Position(), Object().Rotation());
    _spawned = drop.GetComponent<ItemDrop>();
    _spawned->item = Item::Fresh(*itemSO);
    _spawned->amount = amount;
    Engine::Network::Spawn(drop);
}

void ItemSpawner::OnDestroyed()
{
    // Empty where OnStart returned early, as without an active server.
    if (_spawned)
        Destroy(&_spawned->Object());
}

void DescribeItemSpawner(Engine::Types& types)
{
    types.Add<ItemSpawner>("ItemSpawner")
        .Base<Component>()
        .Field("itemSO", &ItemSpawner::itemSO)
        .Field("amount", &ItemSpawner::amount);
}
