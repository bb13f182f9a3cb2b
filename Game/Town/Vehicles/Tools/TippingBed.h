#pragma once

#include "Game/Base/Names.h"

#include <vector>

class TransportingVehicleController;

// On the bed of a truck, whose origin is its hinge: tips it up while cargo leaves the hold.
class TippingBed final : public Component {
public:
    void OnWake() override;
    void OnUpdate() override;

    float angle = 38;                        // Degrees.
    std::vector<Ref<ParticleEmitter>> spill; // At the tail.

private:
    Ref<TransportingVehicleController> truck;
    float lastLoad = 0;
    float secondsLeft = 0; // For which it still counts as unloading.
    float tilt = 0;
    float tiltVelocity = 0;
};
