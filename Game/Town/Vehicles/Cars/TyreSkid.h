#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class WheelCollider;
}

// Squeal and smoke while the tyres of a car slide.
class TyreSkid final : public Component {
public:
    void OnUpdate() override;

    std::vector<Ref<Engine::WheelCollider>> wheels;
    std::vector<Ref<ParticleEmitter>> smoke; // In the same order.
    Ref<AudioSource> squeal;                 // A loop.
    float loudest = 0.5f;

private:
    float loudness = 0; // 0 to 1.
};
