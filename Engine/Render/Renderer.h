#pragma once

#include "Engine/Meshes/Mesh.h"
#include "Engine/Objects/Component.h"
#include "Engine/Render/Material.h"

#include <vector>

namespace Engine {

// What both kinds of drawn component share.
class Renderer : public Component {
public:
    // One for each part of the mesh; the last one serves all further parts.
    std::vector<Ref<Material>> materials;
    bool castsShadows = true;
    bool receivesShadows = true;
    Color tint; // Multiplies all its colours, at no cost: things of different tints are still drawn together.
    float viewDistance = 0; // Metres from a camera beyond which it is left out; 0: none.
    // An upright box on the ground, in the object's space, that nothing can be seen through, such as the walls of a
    // house: what stands behind it is left out. Without extent: none.
    Bounds opaqueBox;

    // The material of a slot for this object alone: the first call puts a copy there. None for an empty slot.
    Material* OwnMaterial(std::size_t slot);

    // In the world.
    virtual Bounds WorldBounds() const = 0;
    virtual Mesh* DrawnMesh() const = 0;
    virtual Mesh* MeshSeenFrom(float /*metres*/) const { return DrawnMesh(); }
    // From the mesh to the world, one for each bone. Empty for a mesh that does not bend.
    virtual void BoneMatrices(std::vector<Matrix4x4>& result) const { result.clear(); }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    std::size_t place = 0;                               // In the list of renderers.
    std::vector<std::unique_ptr<Material>> ownMaterials; // By slot.
};

// Draws a mesh where its object stands.
class MeshRenderer final : public Renderer {
public:
    Ref<Mesh> mesh;
    Ref<Mesh> farMesh; // A simpler one of the same size, which takes its place beyond so many metres.
    float farDistance = 50;

    // The mesh of this object alone: the first call makes a copy, so that a dent never shows elsewhere. Another value
    // for the field above takes its place again.
    Mesh& OwnMesh();
    Bounds WorldBounds() const override;
    Mesh* DrawnMesh() const override { return ownMesh && ownMeshOf == mesh ? ownMesh.get() : mesh.Get(); }
    Mesh* MeshSeenFrom(float metres) const override
    {
        return metres > farDistance && farMesh ? farMesh.Get() : DrawnMesh();
    }

private:
    std::unique_ptr<Mesh> ownMesh;
    Ref<Mesh> ownMeshOf;
};

// Draws a mesh that bends with its bones and takes on blend shapes.
class SkinnedMeshRenderer final : public Renderer {
public:
    Ref<Mesh> mesh;
    std::vector<Ref<SceneObject>> bones;  // In the order of Mesh::bindPoses.
    std::vector<float> blendShapeWeights; // Held within 0 to 1, in the order of Mesh::blendShapes.

    // The mesh in its present pose, in the object's own space.
    void Bake(Mesh& result) const;
    void BoneMatrices(std::vector<Matrix4x4>& result) const override;
    Bounds WorldBounds() const override;
    // With its blend shapes applied, in the pose in which it was made.
    Mesh* DrawnMesh() const override;

private:
    // Kept until weights or mesh change.
    mutable std::unique_ptr<Mesh> shaped;
    mutable std::vector<float> shapedWeights;
    mutable std::uint64_t shapedFrom = 0;
    mutable float boneReach = 0;
    mutable std::uint64_t boneReachOf = 0;
};

} // namespace Engine
