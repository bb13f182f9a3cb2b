/*
 * Extends the inventory with references to its character's components and with flags that the
 * whole world shares. The slots can pass to another body, while the flags are reached through
 * static functions that return references for reading and writing.
 */
#include "Game/Town/Items/PlayerInventoryModule.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Controls/GameInput.h"

#include <utility>

namespace {

struct Statics {
    bool shootingAllowed = false;
    bool inMenu = false;
    bool inWeaponWheel = false;
};

Statics& TheStatics()
{
    // Fetched from the current world at each call, so a returned reference should not be kept
    // beyond that world.
    return World::Current().Room<Statics>();
}

} // namespace

bool& PlayerInventoryModule::ShootingAllowed()
{
    return TheStatics().shootingAllowed;
}

bool& PlayerInventoryModule::inMenu()
{
    return TheStatics().inMenu;
}

bool& PlayerInventoryModule::inWeaponWheel()
{
    return TheStatics().inWeaponWheel;
}

bool PlayerInventoryModule::inCar() const
{
    return player && player->playerInteraction && player->playerInteraction->inCar();
}

void PlayerInventoryModule::OnWake()
{
    // Goes first to make the slots, unless HandOverTo has already filled them.
    Inventory::OnWake();
    player = Object().GetComponent<Player>();
    _input = GameInput::Ins;
    animator = Object().GetComponent<Animator>();
}

void PlayerInventoryModule::HandOverTo(PlayerInventoryModule& other)
{
    // The other takes over the vector itself, and this one gets as many empty slots as it had.
    if (&other != this)
        other.slots = std::exchange(slots, std::vector<ItemSlot>(slots.size()));
}

void DescribePlayerInventoryModule(Engine::Types& types)
{
    types.Add<PlayerInventoryModule>("PlayerInventoryModule").Base<Inventory>();
}
