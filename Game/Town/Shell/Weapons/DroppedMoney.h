#pragma once

#include "Game/Town/Shell/Weapons/Pickup.h"

// Money that a fallen character leaves.
class DroppedMoney final : public Pickup {
public:
    void OnStart() override;

    int moneyAmount = 35; // Before the player's bonus on earnings.

protected:
    void Take() override;
};
