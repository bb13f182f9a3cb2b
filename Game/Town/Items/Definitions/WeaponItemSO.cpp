/*
 * Lets a gun draw on the ammunition slot and name its ammunition in the tooltip.
 */
#include "Game/Town/Items/Definitions/WeaponItemSO.h"

#include "Engine/Sound/AudioClip.h"
#include "Engine/Types/Types.h"
#include "Game/Base/FillIn.h"
#include "Game/Town/Items/PlayerInventoryModule.h"

void WeaponItemSO::Use(PlayerInventoryModule& playerInventory, int) const
{
    // The first test matters: DefinitionAt gives null for an empty slot, which would equal a gun's
    // missing requirement. DecreaseBy also clears the slot when the last round goes.
    if (_requiredAmmo && _requiredAmmo == playerInventory.DefinitionAt(Inventory::AmmoSlot))
        playerInventory.slots[Inventory::AmmoSlot].DecreaseBy(1);
}

std::string WeaponItemSO::GetTooltipText() const
{
    return FillIn(ItemSO::GetTooltipText(), "{REQUIRED_AMMO}", _requiredAmmo ? _requiredAmmo->name() : "Null");
}

void DescribeWeaponItemSO(Engine::Types& types)
{
    types.Add<WeaponItemSO>("WeaponItemSO")
        .Base<UseableItemSO>()
        .Field("_requiredAmmo", &WeaponItemSO::_requiredAmmo)
        .Field("automatic", &WeaponItemSO::automatic)
        .Field("_shotSound", &WeaponItemSO::_shotSound);
}
