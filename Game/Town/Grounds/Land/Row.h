#pragma once

#include "Game/Town/Grounds/Land/Placer.h"

// Things along a line, their x along it and their fronts (-z) to its right. Each leg is parted evenly, with a thing in
// the middle of every part.
class Row final : public Placer {
public:
    std::vector<Vector2> points; // (x, z) below this object.
    float spacing = 4;           // Metres, about.
    bool joins = false;          // Things as long as the spacing are stretched to meet, as in a fence.
    float disorder = 0;          // Degrees that each may be turned to either side.

private:
    std::vector<Spot> Spots(Dice& dice) const override;
};
