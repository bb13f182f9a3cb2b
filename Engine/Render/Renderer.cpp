/*
 * Keeps enabled renderers in the list of the current world and works out which mesh, material,
 * bone matrices and bounds each is drawn with. Own materials and meshes are copies made on demand,
 * tied to the shared one they came from. A skinned mesh first gets its blend shapes on the
 * processor, cached until weights or mesh change; the bone matrices then bend that result. Baking
 * and bounds build on the same two steps.
 */
#include "Engine/Render/Renderer.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Frame/DrawList.h"
#include "Engine/Render/Frame/RenderLists.h"
#include "Engine/Types/Types.h"

namespace Engine {
namespace {

// Changes with the mesh and with its content.
std::uint64_t StateOf(const Mesh& mesh)
{
    // The number fills the upper half and the version the lower: number 3 at version 5 gives
    // 0x0000000300000005.
    return static_cast<std::uint64_t>(mesh.Number()) << 32 | mesh.Version();
}

// The longest way from a bone to a vertex that it carries.
float BoneReach(const Mesh& mesh)
{
    // A bind pose leads from the mesh to the bone, so its inverse applied to the origin gives
    // where the bone stood in the mesh.
    std::vector<Vector3> places;
    for (const Matrix4x4& pose : mesh.bindPoses)
        places.push_back(pose.Inverse().TransformPoint({}));
    float reach = 0;
    // Needs one entry of weights for each vertex; WorldBounds checks this before it calls.
    for (std::size_t i = 0; i < mesh.vertices.size(); i++) {
        const BoneWeights& carried = mesh.boneWeights[i];
        for (std::size_t j = 0; j < carried.bones.size(); j++) {
            if (carried.weights[j] > 0 && carried.bones[j] < places.size())
                reach = std::max(reach, Distance(mesh.vertices[i], places[carried.bones[j]]));
        }
    }
    return reach;
}

} // namespace

void Renderer::OnEnabled()
{
    auto& renderers = World::Current().Room<RenderLists>().renderers;
    place = renderers.size();
    renderers.push_back(this);
}

void Renderer::OnDisabled()
{
    auto& renderers = World::Current().Room<RenderLists>().renderers;
    // The last renderer fills the gap, so removal needs no search, but the order of the list
    // changes. Its place must be updated before the pop; for the last one itself these steps
    // change nothing.
    renderers[place] = renderers.back();
    renderers[place]->place = place;
    renderers.pop_back();
}

Material* Renderer::OwnMaterial(std::size_t slot)
{
    if (slot >= materials.size() || !materials[slot])
        return nullptr;
    ownMaterials.resize(std::max(ownMaterials.size(), slot + 1));
    // They differ on the first call and after another material was put into the slot; then a new
    // copy replaces the earlier one.
    if (materials[slot].Get() != ownMaterials[slot].get()) {
        ownMaterials[slot] = materials[slot]->Copy();
        materials[slot] = ownMaterials[slot].get();
    }
    return ownMaterials[slot].get();
}

Mesh& MeshRenderer::OwnMesh()
{
    // Copies again once the field holds another mesh, which discards changes made to the earlier
    // copy. Without a mesh the copy is empty.
    if (!ownMesh || ownMeshOf != mesh) {
        ownMesh = std::make_unique<Mesh>();
        ownMeshOf = mesh;
        if (mesh)
            ownMesh->CopyFrom(*mesh);
    }
    return *ownMesh;
}

Bounds MeshRenderer::WorldBounds() const
{
    const Mesh* drawn = DrawnMesh();
    return Transform(drawn ? drawn->LocalBounds() : Bounds(), Object().LocalToWorld());
}

void SkinnedMeshRenderer::BoneMatrices(std::vector<Matrix4x4>& result) const
{
    result.clear();
    if (!mesh || mesh->boneWeights.size() != mesh->vertices.size())
        return;
    for (std::size_t i = 0; i < mesh->bindPoses.size(); i++) {
        const SceneObject* bone = i < bones.size() ? bones[i].Get() : nullptr;
        // From the mesh to the bone as it was bound, then to the world as the bone stands now. A
        // missing bone gets the object's own matrix, which keeps the order of indices and leaves
        // its vertices unbent.
        result.push_back(bone ? bone->LocalToWorld() * mesh->bindPoses[i] : Object().LocalToWorld());
    }
}

Mesh* SkinnedMeshRenderer::DrawnMesh() const
{
    const bool isShaped = mesh && std::ranges::any_of(blendShapeWeights, [](float weight) { return weight != 0; });
    if (!isShaped)
        return mesh.Get();
    const std::uint64_t from = StateOf(*mesh);
    // The state covers both another mesh and new content of the same one, so either makes the
    // shapes apply again.
    if (shaped && shapedWeights == blendShapeWeights && shapedFrom == from)
        return shaped.get();
    if (!shaped)
        shaped = std::make_unique<Mesh>();
    // Starts from the unshaped mesh each time, or the offsets of earlier weights would add up.
    shaped->CopyFrom(*mesh);
    for (std::size_t shape = 0; shape < std::min(blendShapeWeights.size(), mesh->blendShapes.size()); shape++) {
        const auto& offsets = mesh->blendShapes[shape].offsets;
        for (std::size_t i = 0; i < std::min(offsets.size(), shaped->vertices.size()); i++)
            shaped->vertices[i] += offsets[i] * std::clamp(blendShapeWeights[shape], 0.0f, 1.0f);
    }
    shaped->RecalculateNormals();
    shapedWeights = blendShapeWeights;
    shapedFrom = from;
    return shaped.get();
}

void SkinnedMeshRenderer::Bake(Mesh& result) const
{
    const Mesh* drawn = DrawnMesh();
    if (!drawn)
        return;
    result.CopyFrom(*drawn);
    std::vector<Matrix4x4> matrices;
    BoneMatrices(matrices);
    if (matrices.empty())
        return;
    // The bone matrices lead to the world; this brings them back into the object's space, where
    // the baked mesh belongs.
    const Matrix4x4 toLocal = Object().LocalToWorld().Inverse();
    for (Matrix4x4& matrix : matrices)
        matrix = toLocal * matrix;
    for (std::size_t i = 0; i < result.vertices.size(); i++) {
        const BoneWeights& joint = drawn->boneWeights[i];
        Vector3 position;
        for (std::size_t j = 0; j < joint.bones.size(); j++) {
            // Each bone carries the vertex on its own and the weights mix the results: 0.75 and
            // 0.25 put it a quarter of the way from the first place to the second.
            if (joint.weights[j] > 0 && joint.bones[j] < matrices.size())
                position += matrices[joint.bones[j]].TransformPoint(drawn->vertices[i]) * joint.weights[j];
        }
        result.vertices[i] = position;
    }
    result.RecalculateNormals();
}

Bounds SkinnedMeshRenderer::WorldBounds() const
{
    const Mesh* drawn = DrawnMesh();
    if (!drawn)
        return {Object().Position(), {}};
    if (drawn->boneWeights.size() != drawn->vertices.size() || bones.empty())
        return Transform(drawn->LocalBounds(), Object().LocalToWorld());
    // Finding the reach visits all vertices, so it is kept until the mesh to be drawn changes.
    if (boneReachOf != StateOf(*drawn)) {
        boneReachOf = StateOf(*drawn);
        boneReach = BoneReach(*drawn);
    }
    const Vector3 first = bones.front() ? bones.front()->Position() : Object().Position();
    Bounds bounds{first, {}};
    for (const Ref<SceneObject>& bone : bones)
        bounds = bone ? bounds.Including(bone->Position()) : bounds;
    const Vector3 scale = Object().Scale();
    // The box around the bones grows by the longest reach instead of following each vertex. A
    // reach of 0.5 at a scale of (1, 2, 1) adds 1 to every extent.
    bounds.extents += Vector3::One() * (boneReach * std::max({scale.x, scale.y, scale.z}));
    return bounds;
}

void DescribeRenderers(Types& types)
{
    types.Add<Renderer>("Renderer")
        .Base<Component>()
        .Field("materials", &Renderer::materials)
        .Field("castsShadows", &Renderer::castsShadows)
        .Field("receivesShadows", &Renderer::receivesShadows)
        .Field("tint", &Renderer::tint)
        .Field("viewDistance", &Renderer::viewDistance)
        .Field("opaqueBox", &Renderer::opaqueBox);
    types.Add<MeshRenderer>("MeshRenderer")
        .Base<Renderer>()
        .Field("mesh", &MeshRenderer::mesh)
        .Field("farMesh", &MeshRenderer::farMesh)
        .Field("farDistance", &MeshRenderer::farDistance);
    types.Add<SkinnedMeshRenderer>("SkinnedMeshRenderer")
        .Base<Renderer>()
        .Field("mesh", &SkinnedMeshRenderer::mesh)
        .Field("bones", &SkinnedMeshRenderer::bones)
        .Field("blendShapeWeights", &SkinnedMeshRenderer::blendShapeWeights);
}

} // namespace Engine
