#pragma once

#include "Engine/Objects/Component.h"
#include "Engine/Render/Material.h"
#include "Engine/Render/Mesh.h"

#include <vector>

namespace Engine {

// What both kinds of drawn component share.
class Renderer : public Component {
public:
    // One for each part of the mesh; the last one serves all further parts.
    std::vector<Ref<Material>> materials;
    bool castsShadows = true;
    bool receivesShadows = true;

    // In the world.
    virtual Bounds WorldBounds() const = 0;
    virtual Mesh* DrawnMesh() const = 0;
};

// Draws a mesh where its object stands.
class MeshRenderer final : public Renderer {
public:
    Ref<Mesh> mesh;

    // The mesh of this object alone: the first call makes a copy, so that a dent never shows elsewhere.
    Mesh& OwnMesh();
    Bounds WorldBounds() const override;
    Mesh* DrawnMesh() const override { return mesh.Get(); }

private:
    bool hasOwnMesh = false;
};

// Draws a mesh that bends with its bones.
class SkinnedMeshRenderer final : public Renderer {
public:
    Ref<Mesh> mesh;
    std::vector<Ref<SceneObject>> bones;  // In the order of Mesh::bindPoses.
    std::vector<float> blendShapeWeights; // 0 to 1, in the order of Mesh::blendShapes.

    // The mesh in its present pose, in the object's own space.
    void Bake(Mesh& result) const;
    Bounds WorldBounds() const override;
    Mesh* DrawnMesh() const override { return mesh.Get(); }
};

} // namespace Engine
