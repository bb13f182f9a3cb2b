#pragma once

#include "Engine/Meshes/Mesh.h"
#include "Engine/Physics/Colliders/Collider.h"

namespace Engine {

// The triangles of a mesh, touched and hit from the front; or the convex hull around them. A trigger and a body that
// physics moves always take the hull.
class MeshCollider final : public Collider {
public:
    Mesh* SharedMesh() const { return mesh.Get(); }
    // Also to take over changes of the same mesh, after its Changed.
    void SetSharedMesh(Mesh* value);
    void SetConvex(bool value);

private:
    friend void DescribeMeshCollider(Types& types);
    ColliderShape MakeShape(Vector3 scale, bool isConvex) const override;

    Ref<Mesh> mesh;
    bool isConvex = false;
};

} // namespace Engine
