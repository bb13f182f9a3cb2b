#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Piles rocks into a hill, as children "Chunk 1" and "Chunk 2": its foot and its top. See
// BreakableBlocks.
class OreDeposit final : public Component {
public:
    // Does nothing when it is built.
    void Build();

    void OnWake() override { Build(); }

    std::vector<Ref<SceneObject>> rocks; // Templates that fill a cube of one metre.
    Vector3 size{10, 4.5f, 8};
    float rockSize = 1.1f;
    int seed = 1;
};
