/*
 * A pickup whose worth is a field, one unless set otherwise.
 */
#pragma once

#include "Game/Shell/Weapons/Pickup.h"

// A red diamond.
class DroppedRubin final : public Pickup {
public:
    int rubinAmount = 1;

protected:
    void Take() override;
};
