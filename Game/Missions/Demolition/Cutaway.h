#pragma once

#include "Game/Base/Names.h"

#include <vector>

class DemolitionBuildingPart;

// Chooses what is drawn of a building: all of it at once while no block is missing, else its blocks. It opens to the
// eye while the player's machine works inside or behind it: the blocks between the two are not drawn.
class Cutaway final : public Component {
public:
    static constexpr int CallOrder = 110; // After the cameras.

    void OnStart() override;
    void OnLateUpdate() override;

private:
    struct Block {
        Ref<DemolitionBuildingPart> part;
        Ref<MeshRenderer> renderer;
    };
    bool IsIntact() const;

    std::vector<Block> blocks;
    Ref<MeshRenderer> whole; // Only of what a Building has built.
    float reach = 0;         // Metres from the object to its farthest block.
    bool isCut = false;
};
