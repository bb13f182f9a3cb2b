#pragma once

#include "Game/Names.h"

// What a character carries and is busy with.
class PlayerInventoryModule final : public Component {
public:
    // A gun of the equipped name is at hand. Written by the player in every frame.
    static bool& ShootingAllowed();
    static bool& inMenu();
    static bool& inWeaponWheel();

    bool inShop = false;
    bool inCar = false;
    bool usesParachute = false;
    bool isAiming = false;
    bool isWeaponWheelActive = false;
};
