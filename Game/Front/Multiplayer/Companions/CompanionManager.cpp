/*
 * Pairs a player's body with one companion at a time. On the local player's device OnUpdate
 * compares the companion slot with the synchronised flag and sends a command when the two
 * disagree. The server answers by cloning and spawning the companion, or by lowering the flag, and
 * then tells the devices through a client call. Clearing changes only the recorded state; the old
 * object is destroyed here just before a new one is made.
 */
#include "Game/Front/Multiplayer/Companions/CompanionManager.h"

#include "Engine/Network/Network.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Items/Definitions/CompanionItemSO.h"
#include "Game/Town/Items/PlayerInventoryModule.h"

#include <algorithm>

namespace {

// Along the world's axes, not the body's: a body at (10, 0, 5) gets its companion at (8, 0, 5)
// whichever way it faces.
constexpr Vector3 SpawnOffset{-2, 0, 0};

} // namespace

const CompanionItem* CompanionManager::Find(const std::string& name) const
{
    // Searched from the back, so of two entries with one name the later wins. If that one has no
    // template the result is null, even when an earlier one has.
    const auto last = std::find_if(
        companions.rbegin(), companions.rend(), [&](const CompanionItem& entry) { return entry.name == name; });
    return last != companions.rend() && last->companionTemplate ? &*last : nullptr;
}

void CompanionManager::OnUpdate()
{
    // It has left while this body was switched off.
    if (IsServer() && isCompanionInstantiated && !spawned)
        ClearCompanion("", false);
    if (IsLocalPlayer() && inventoryModule)
        AskForSlot();
}

void CompanionManager::AskForSlot()
{
    const auto* item = inventoryModule->DefinitionAt(PlayerInventoryModule::CompanionSlot);
    // While the flag is up, only an empty slot sends anything. Another item put straight in its
    // place has to wait until the server finds the old companion gone and lowers the flag. A wish
    // may be sent again on each frame until the flag changes here; the server ignores repeats.
    if (isCompanionInstantiated) {
        if (!item)
            CmdClearCompanion("", false);
    } else if (dynamic_cast<const CompanionItemSO*>(item) && Find(item->uniqueName)) {
        CmdInstantiateCompanion(
            Object(), Object().Name(), item->uniqueName, true, Object().Position() + SpawnOffset, Object().Rotation());
    }
}

void CompanionManager::InstantiateCompanion(const Ref<SceneObject>&, const std::string& ownerName,
    const std::string& companionName, bool isInstantiated, Vector3 spawnPosition, const Quaternion& spawnRotation)
{
    Engine::NetworkConnection* sender = Identity()->Owner();
    const CompanionItem* entry = Find(companionName);
    // A body that the sender has left meanwhile gets none.
    if (isCompanionInstantiated || !entry || !sender || sender->Player() != Identity())
        return;
    // However often he clears and asks again, he has one.
    if (spawned)
        Destroy(&spawned->Object());
    // In the body's scene, so that it outlasts the world as he does.
    SceneObject& object = Clone(
        *entry->companionTemplate, {.position = &spawnPosition, .rotation = &spawnRotation, .scene = Object().Scene()});
    spawned = object.GetComponent<Companion>();
    // A clone without a Companion, or one that the network refuses, is destroyed before any state
    // changes, so the flag stays down and the player's device asks again.
    if (!spawned || !Engine::Network::Spawn(object, sender))
        return Destroy(&object);
    currentCompanionName = companionName;
    isCompanionInstantiated = isInstantiated;
    spawned->owner = Object();
    spawned->ownerName = ownerName;
    Log::Info("Companion ''" + object.Name() + "'' of the player ''" + ownerName + "'' has been spawned.");
    // The owner and his name are plain fields of the companion, not synchronised ones, so this
    // call has to carry them.
    RpcInstantiateCompanion(spawned, Object(), ownerName, companionName, isInstantiated);
}

void CompanionManager::ClearCompanion(const std::string& companionName, bool isInstantiated)
{
    currentCompanionName = companionName;
    isCompanionInstantiated = isInstantiated;
    RpcClearCompanion(companionName, isInstantiated);
}

void CompanionManager::OnInstantiated(const Ref<Companion>& companion, const Ref<SceneObject>& owner,
    const std::string& ownerName, const std::string& companionName, bool isInstantiated)
{
    // The reference may be empty on a device; the name and the flag are recorded all the same.
    if (companion) {
        companion->owner = owner;
        companion->ownerName = ownerName;
    }
    OnTold(companionName, isInstantiated);
}

void CompanionManager::OnTold(const std::string& companionName, bool isInstantiated)
{
    // A host may know better by now.
    if (IsServer())
        return;
    currentCompanionName = companionName;
    isCompanionInstantiated = isInstantiated;
}

void DescribeCompanionManager(Engine::Types& types)
{
    types.Add<CompanionItem>("CompanionItem")
        .Field("name", &CompanionItem::name)
        .Field("companionTemplate", &CompanionItem::companionTemplate);
    types.Add<CompanionManager>("CompanionManager")
        .Base<Engine::NetworkBehaviour>()
        .Field("companions", &CompanionManager::companions)
        .Field("inventoryModule", &CompanionManager::inventoryModule);
}
