#pragma once

#include "Game/Base/Names.h"

class Health;

// Shows the picture on its object for a moment when the player is hit, and for as long as he is dead.
class HurtFlash final : public Component {
public:
    void OnUpdate() override;

    float seconds = 0.6f;

private:
    Ref<Health> watched;
    Subscription hits;
    float strength = 0; // 0 to 1.
};
