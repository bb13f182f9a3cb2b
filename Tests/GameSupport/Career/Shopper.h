#pragma once

#include "Career/Pilot.h"

// What the player does with money between two missions: he fetches what the smelter has paid, saves for a crawler, a
// pistol and an excavator, and puts the rest into upgrades.
class Shopper {
public:
    Shopper(Hands& hands, Pilot& pilot)
        : hands(hands)
        , pilot(pilot)
    {
    }

    // Each for one frame, and false when there is nothing to do.
    bool ArmForGunfight();
    bool RunErrands();
    bool UseWeaponStore();
    bool UseMainMenu();

private:
    bool OpenWeaponStore();
    bool FetchMoney();
    bool BuyMachine();
    bool BuyUpgrade();
    // False when he cannot leave what he drives.
    bool StandOn(const SceneObject& pad);

    Hands& hands;
    Pilot& pilot;
};
