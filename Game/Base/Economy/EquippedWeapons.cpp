/*
 * Reads and writes the chosen weapons' names straight in the preferences, with no copy in memory.
 * Ownership is stored apart, as flags, so giving the first weapons equips none of them.
 */
#include "Game/Base/Economy/EquippedWeapons.h"

#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/StoredValue.h"

using Engine::Preferences;

namespace {
// Changing either spelling would cut the player off from choices already saved.
constexpr const char* MeleeKey = "EquipedMeleeWeaponName";
constexpr const char* GunKey = "EquipedGunName";
} // namespace

std::string EquippedWeapons::EquipedMeleeWeaponName()
{
    return Preferences::GetText(MeleeKey, "fists");
}

void EquippedWeapons::SetEquipedMeleeWeaponName(const std::string& name)
{
    Preferences::SetText(MeleeKey, name);
}

std::string EquippedWeapons::EquipedGunName()
{
    return Preferences::GetText(GunKey);
}

void EquippedWeapons::SetEquipedGunName(const std::string& name)
{
    Preferences::SetText(GunKey, name);
}

void EquippedWeapons::GiveFirstOnes()
{
    for (const char* key : {"Weapon Fists", "Weapon Assault Rifles", "Pistol"})
        StoredFlag{key, 5}.Set(true);
}
