#pragma once

#include "Game/Base/Names.h"

// Turns the blocks of the Building or OreDeposit below this object into chunks and parts, which tumble out in a puff of
// dust. List it before the DemolitionBuilding.
class BreakableBlocks final : public Component {
public:
    void OnWake() override;

    // Share of its size that a loose block keeps. At full size it would stay wedged between its neighbours.
    Vector2 rubbleScale{0.6f, 0.85f};
    float burstSpeed = 2.5f;                   // Metres a second, at most. Without it a loose wall goes on standing.
    std::vector<Ref<ParticleEmitter>> effects; // Each is played where a block breaks out.

private:
    void MakeBreakable(SceneObject& block);
    void Burst(SceneObject& block);
};
