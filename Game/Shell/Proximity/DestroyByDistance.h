#pragma once

#include "Game/Names.h"

// Removes its object once the player is far away. Without a player it stays.
class DestroyByDistance final : public Component {
public:
    void OnStart() override { CallLater(&DestroyByDistance::Check, 1, 1); }

    float distance = 100; // Metres.

private:
    void Check();
};
