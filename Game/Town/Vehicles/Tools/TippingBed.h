#pragma once

#include "Game/Base/Names.h"

#include <vector>

class TransportingVehicleController;

// On the bed of a truck, whose origin is its hinge. What is unloaded flies from it to where it is wanted, if need be
// over the cab. Where that is behind the truck, the bed tips up.
class TippingBed final : public Component {
public:
    static constexpr float FlightSeconds = 0.8f;

    // For a piece that was just made where the load is wanted, which is around the target: it begins on the truck's bed
    // instead and gets there in a bow. A truck without a bed throws nothing.
    static void Throw(const TransportingVehicleController& truck, SceneObject& piece, Vector3 target);

    void OnUpdate() override;

    float angle = 38;                        // Degrees.
    std::vector<Ref<ParticleEmitter>> spill; // At the tail.

private:
    float secondsLeft = 0; // For which it still tips.
    float tilt = 0;
    float tiltVelocity = 0;
};
