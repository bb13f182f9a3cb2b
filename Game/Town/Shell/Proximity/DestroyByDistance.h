#pragma once

#include "Game/Base/Names.h"

// Removes its object once the player is far away. Without a player it stays.
class DestroyByDistance final : public Component {
public:
    void OnStart() override { CallLater(&DestroyByDistance::Check, interval, 1); }

    float distance = 100; // Metres.
    float interval = 1;   // Seconds until the first look; then it looks once a second.

private:
    void Check();
};
