#pragma once

#include "Game/Base/Economy/Wallet.h"

#include <string>

// What the store says of one weapon. Whether it is bought and equipped is stored at once.
struct WeaponParameters {
    static constexpr float PriceMultiplier = 1;

    bool IsBought() const;
    void SetIsBought(bool value) const;
    bool IsEquipped() const;
    void SetIsEquipped(bool value) const;
    bool IsUseAlternativeMoney() const { return useRedDiamonds; }
    // Diamonds are not rounded.
    int GetPrice(int roundTo = 50) const;

    std::string name; // Of its object in the player's hand, and the key of its text.
    bool useRedDiamonds = false;
    int price = 0;
    Ref<Texture> icon;
    float accuracy = 0; // Both 0 to 1: the fill of a bar.
    float damage = 0;
    bool isMelee = false;
    bool isGun = false;
    bool inaccessible = false; // Never listed.
};
