/*
 * Answers the store's questions about one weapon and describes its fields to the type system. The
 * bought and equipped states are not members: each call builds a flag from the weapon's name and
 * reads or writes it there, which is why the setters can be const.
 */
#include "Game/Base/Economy/WeaponParameters.h"

#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/StoredValue.h"

namespace {

// A weapon named "Axe" uses "BoughtAxe" and "EquippedAxe". Weapons with equal names therefore
// share their state, and a renamed one no longer finds what was stored.
StoredFlag Flag(const char* prefix, const WeaponParameters& weapon)
{
    return {prefix + weapon.name, 5};
}

} // namespace

bool WeaponParameters::IsBought() const
{
    return Flag("Bought", *this).Get();
}

void WeaponParameters::SetIsBought(bool value) const
{
    Flag("Bought", *this).Set(value);
}

bool WeaponParameters::IsEquipped() const
{
    return Flag("Equipped", *this).Get();
}

void WeaponParameters::SetIsEquipped(bool value) const
{
    Flag("Equipped", *this).Set(value);
}

int WeaponParameters::GetPrice(int roundTo) const
{
    // A step of 1 keeps a diamond price whole and otherwise as it is: 7 stays 7 whatever roundTo
    // says.
    const auto step = static_cast<float>(useRedDiamonds ? 1 : roundTo);
    return Amounts::Whole(Amounts::RoundedTo(step, PriceMultiplier * static_cast<float>(price)));
}

void DescribeWeaponParameters(Engine::Types& types)
{
    types.Add<WeaponParameters>("GunStoreWindow.WeaponParameters")
        .Field("name", &WeaponParameters::name)
        .Field("useRedDiamonds", &WeaponParameters::useRedDiamonds)
        .Field("price", &WeaponParameters::price)
        .Field("icon", &WeaponParameters::icon)
        .Field("accuracy", &WeaponParameters::accuracy)
        .Field("damage", &WeaponParameters::damage)
        .Field("isMelee", &WeaponParameters::isMelee)
        .Field("isGun", &WeaponParameters::isGun)
        .Field("inaccessible", &WeaponParameters::inaccessible);
}
