/*
 * Opens the shop's panel while a player on foot stands in the trigger, and marks his inventory as
 * being in a shop. Contacts set the visitor; an exit, or the check on each update, ends in Leave,
 * which undoes both.
 */
#include "Game/Front/Multiplayer/Drops/ItemShopInteraction.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Controllers/TPCameraController.h"
#include "Game/Front/Multiplayer/IsPlayerOnFoot.h"
#include "Game/Town/Items/PlayerInventoryModule.h"

namespace {

void SetInShop(const SceneObject* body, bool value)
{
    // No body, or one without an inventory, changes nothing.
    if (auto* inventory = body ? body->GetComponent<PlayerInventoryModule>() : nullptr)
        inventory->inShop = value;
}

} // namespace

void ItemShopInteraction::OnUpdate()
{
    // Who gets into a car here, or gives way to another body, never walks out.
    if (inTrigger && !(player && IsPlayerOnFoot(*player)))
        Leave();
    const Camera* camera = Camera::Main();
    if (!camera)
        return;
    // Taking over the camera's rotation keeps the title facing the screen; the prompt needs it
    // only while someone is inside.
    itemShopTitelUI->SetRotation(camera->Object().Rotation());
    if (inTrigger)
        interactUI->SetRotation(camera->Object().Rotation());
}

void ItemShopInteraction::OnTriggerStay(Collider& other)
{
    if (!IsPlayerOnFoot(other.Object()))
        return;
    // The former visitor's mark must go before he is replaced, as nothing here would remember him
    // afterwards.
    if (player != &other.Object())
        SetInShop(player.Get(), false);
    player = other.Object();
    SetInShop(player.Get(), true);
    itemShopUI->SetActive(true);
    inTrigger = true;
}

void ItemShopInteraction::OnTriggerExit(Collider& other)
{
    // Others may come and go without closing the shop for the present visitor.
    if (player == &other.Object())
        Leave();
}

void ItemShopInteraction::Leave()
{
    inTrigger = false;
    // Must come before the reference is dropped, which is the only way to his inventory.
    SetInShop(player.Get(), false);
    player = nullptr;
    itemShopUI->SetActive(false);
}

void ItemShopInteraction::DisableItemShopUI()
{
    itemShopUI->SetActive(false);
    LockCursor(false);
}

void ItemShopInteraction::LockCursor(bool value)
{
    // The static call, wrapped so that it can be registered as an operation of this component.
    TPCameraController::LockCursor(value);
}

void DescribeItemShopInteraction(Engine::Types& types)
{
    types.Add<ItemShopInteraction>("ItemShopInteraction")
        .Base<Component>()
        .Field("itemShopUI", &ItemShopInteraction::itemShopUI)
        .Field("itemShopTitelUI", &ItemShopInteraction::itemShopTitelUI)
        .Field("interactUI", &ItemShopInteraction::interactUI)
        .Operation("DisableItemShopUI", &ItemShopInteraction::DisableItemShopUI)
        .Operation("LockCursor", &ItemShopInteraction::LockCursor);
}
