#pragma once

#include "Game/Base/Names.h"

#include <vector>

class DemolitionBuildingPart;

// Opens the building to the eye while the player's machine works inside or behind it: the blocks between the two are
// not drawn.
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
    std::vector<Block> blocks;
    float reach = 0; // Metres from the object to its farthest block.
    bool isCut = false;
};
