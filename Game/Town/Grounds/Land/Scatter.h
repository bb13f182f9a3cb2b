#pragma once

#include "Game/Town/Grounds/Land/Placer.h"

// Things strewn over areas and turned every way.
class Scatter final : public Placer {
public:
    std::vector<Vector4> areas; // West, south, east and north edge of each, below this object.
    float spacing = 6;          // Metres between neighbours, about.
    float share = 1;            // Of the ground that is covered; below 1 they stand in groves.

private:
    std::vector<Spot> Spots(Dice& dice) const override;
};
