#pragma once

#include "Game/Town/Grounds/Buildings/BuildingPlan.h"

#include <vector>

// The meshes of a plan in its form. Equal plans share them, and they stay with the world, so that copies of a building
// and rubble may outlive it, and a scene that is loaded again finds them made.
struct BuildingMeshes {
    struct Block {
        Ref<Mesh> mesh;
        Vector3 position;
        Quaternion rotation;
        Vector3 size;
        int chunk = 0;
    };

    static const BuildingMeshes& Of(const BuildingPlan& plan);

    Ref<Mesh> whole;
    Ref<Mesh> fromAfar;
    std::vector<Block> blocks; // By chunk, in each from the ground up.
    std::vector<Ref<Mesh>> steps;
};
