#pragma once

#include "Game/Town/Grounds/Buildings/BuildingPlan.h"
#include "Game/Town/Grounds/Buildings/Sheet.h"

// Chunks are numbered from the ground up, so many for each storey; the roof counts as one more storey.
inline constexpr int ChunksPerStorey = 5;

// The walls, floors, roof and fittings of a building.
std::vector<Sheet> SheetsOf(const BuildingPlan& plan);
Vector3 ChimneyTop(const BuildingPlan& plan);
