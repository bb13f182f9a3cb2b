#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class MeshCollider;
}

// Finds the points of a grid at which cargo could lie in an open hold.
class TransportingGrid final : public Component {
public:
    void GenerateGridInsideMesh();
    // Something lies above it or below it, but not both.
    static bool IsPointInsideMesh(Vector3 point);

    void OnStart() override { GenerateGridInsideMesh(); }

    Ref<Engine::MeshCollider> meshCollider;
    Vector3 gridResolution{20, 20, 20}; // Whole cells along each axis of the world.
    Vector3 padding;                    // Metres kept from the collider's bounds.

    std::vector<Vector3> insideLocalPoints; // In the collider's space.
};
