/*
 * Keeps three flags that belong to the current world and not to one character. The getters return
 * references, so callers read and write through the same call.
 */
#include "Game/Shell/Character/PlayerInventoryModule.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace {

// The unnamed namespace makes this a type of its own, apart from the Statics of GameInput.
struct Statics {
    bool shootingAllowed = false;
    bool inMenu = false;
    bool inWeaponWheel = false;
};

Statics& TheStatics()
{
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

void DescribePlayerInventoryModule(Engine::Types& types)
{
    types.Add<PlayerInventoryModule>("PlayerInventoryModule").Base<Component>();
}
