#pragma once

#include "Game/Base/Names.h"

#include <array>

// Sparks where a vehicle hits something, and the more the harder it does.
class VehicleParticle final : public Component {
public:
    void OnContactBegin(const Contact& contact) override;

    LayerMask collisionLayerMask = LayerMask::Everything();
    Ref<SceneObject> sparks; // A template with bursts of particles, as at a hit of full strength.

private:
    std::array<Ref<SceneObject>, 4> hitParticle; // Used in turn, each made at its first.
    std::size_t hitParticleCounter = 0;
    double nextSparks = 0; // Real time.
};
