#pragma once

#include "Game/Base/Names.h"

// Removes its object some seconds after it has started.
class DecalDestroyer final : public Component {
public:
    void OnStart() override { Destroy(&Object(), lifeTime); }
    void OnUpdate() override;

    float lifeTime = 5;
    bool isRocket = false; // Belongs to no parent, whatever it is put under.
};
