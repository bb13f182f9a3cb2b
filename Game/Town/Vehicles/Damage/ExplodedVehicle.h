#pragma once

#include "Game/Base/Names.h"

// A wreck: every body below it flies apart, and after a while all is gone.
class ExplodedVehicle final : public Component {
public:
    void OnStart() override;

    float explosionRadius = 5;
    float minPower = 5; // Metres a second.
    float maxPower = 10;
    float destroyAfter = 30; // Seconds.
};
