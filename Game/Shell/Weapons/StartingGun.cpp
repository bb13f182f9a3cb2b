/*
 * On waking, equips its gun if no gun name is set yet; a name already there is kept.
 */
#include "Game/Shell/Weapons/StartingGun.h"

#include "Engine/Types/Types.h"
#include "Game/Economy/EquippedWeapons.h"

void StartingGun::OnWake()
{
    if (EquippedWeapons::EquipedGunName().empty())
        EquippedWeapons::SetEquipedGunName(gunName);
}

void DescribeStartingGun(Engine::Types& types)
{
    types.Add<StartingGun>("StartingGun").Base<Component>().Field("gunName", &StartingGun::gunName);
}
