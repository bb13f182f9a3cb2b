#pragma once

#include "Game/Base/Names.h"

// A trigger at the rollers. Pieces of cargo that reach it fall on through everything, so the hopper never fills.
class ShredderMaw final : public Component {
public:
    void OnTriggerEnter(Collider& other) override;

    Ref<ParticleEmitter> chips; // Played where a piece goes in.
};
