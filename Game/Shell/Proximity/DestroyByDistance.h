#pragma once

#include "Game/Names.h"

// Removes its object once the player is far away.
class DestroyByDistance final : public Component {
public:
    void OnStart() override { CallLater(&DestroyByDistance::Check, 1, 1); }

    float distance = 100;

private:
    void Check();
};
