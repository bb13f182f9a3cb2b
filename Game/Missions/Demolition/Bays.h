#pragma once

#include "Game/Base/Names.h"

#include <vector>

class DemolitionBuildingPart;

// Shares the foundations out among so many slices round the building's origin, gives every part to the slice that is
// the fewest neighbours away, and cuts the links between the slices. Each then falls when its own foot is gone; uncut,
// a whole house would balance on its last brick. Whatever stood before still does. Returns the foundations of each.
std::vector<std::vector<Ref<DemolitionBuildingPart>>> CutIntoBays(
    const SceneObject& building, std::vector<Ref<DemolitionBuildingPart>> foundations, int count);
