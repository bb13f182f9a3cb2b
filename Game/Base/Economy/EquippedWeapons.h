#pragma once

#include <string>

// The weapons that the player has chosen in the store, by the names of their objects. Stored.
class EquippedWeapons {
public:
    static std::string EquipedMeleeWeaponName(); // "fists" until something else is chosen.
    static void SetEquipedMeleeWeaponName(const std::string& name);
    static std::string EquipedGunName(); // Empty: no gun.
    static void SetEquipedGunName(const std::string& name);
    // Those that everybody owns from the start.
    static void GiveFirstOnes();
};
