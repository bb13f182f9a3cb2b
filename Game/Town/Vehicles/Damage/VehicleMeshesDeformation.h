#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class MeshCollider;
}

// Dents the meshes of a car around the place of a crash, and can slowly beat them out again.
class VehicleMeshesDeformation final : public Component {
public:
    void Repair() { isRepairing = UseMeshesDeformation && !originalVertices.empty(); }

    void OnStart() override;
    void OnUpdate() override;
    void OnContactBegin(const Contact& contact) override;

    bool UseMeshesDeformation = true;
    std::vector<Ref<MeshRenderer>> meshFilters;
    std::vector<Ref<Engine::MeshCollider>> colliders; // Each takes the dents of the mesh of its index.
    LayerMask collideLayers = LayerMask::Everything();
    float impactDamage = 1;
    float deformationRadius = 0.5f; // Metres.
    float maxDeformation = 0.5f;
    float minVelocity = 2;        // Metres a second.
    float delayTimeDeform = 0.1f; // Seconds between two dents.
    float minVertsDistanceToRestore = 0.002f;
    float vertsRestoreSpeed = 2; // Share of the dent a second.

private:
    void Dent(std::size_t index, Vector3 point, Vector3 push);
    // True once the mesh is whole.
    bool Restore(std::size_t index);
    void Publish(std::size_t index);

    std::vector<std::vector<Vector3>> originalVertices; // Taken at the first dent.
    double nextTimeDeform = 0;
    bool isRepairing = false;
};
