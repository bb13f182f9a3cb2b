#include "Engine/Render/Renderer.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/RenderLists.h"
#include "Engine/Types/Types.h"

namespace Engine {
namespace {

Bounds Transform(const Bounds& bounds, const Matrix4x4& pose)
{
    const auto reach = [&](int row) {
        return std::abs(pose.m[row]) * bounds.extents.x + std::abs(pose.m[4 + row]) * bounds.extents.y
            + std::abs(pose.m[8 + row]) * bounds.extents.z;
    };
    return {pose.TransformPoint(bounds.center), {reach(0), reach(1), reach(2)}};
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
    renderers[place] = renderers.back();
    renderers[place]->place = place;
    renderers.pop_back();
}

Mesh& MeshRenderer::OwnMesh()
{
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
        result.push_back(bone ? bone->LocalToWorld() * mesh->bindPoses[i] : Object().LocalToWorld());
    }
}

Mesh* SkinnedMeshRenderer::DrawnMesh() const
{
    const bool isShaped = mesh && std::ranges::any_of(blendShapeWeights, [](float weight) { return weight != 0; });
    if (!isShaped)
        return mesh.Get();
    const std::uint64_t from = static_cast<std::uint64_t>(mesh->Number()) << 32 | mesh->Version();
    if (shaped && shapedWeights == blendShapeWeights && shapedFrom == from)
        return shaped.get();
    if (!shaped)
        shaped = std::make_unique<Mesh>();
    shaped->CopyFrom(*mesh);
    for (std::size_t shape = 0; shape < std::min(blendShapeWeights.size(), mesh->blendShapes.size()); shape++) {
        const auto& offsets = mesh->blendShapes[shape].offsets;
        for (std::size_t i = 0; i < std::min(offsets.size(), shaped->vertices.size()); i++)
            shaped->vertices[i] += offsets[i] * blendShapeWeights[shape];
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
    const Matrix4x4 toLocal = Object().LocalToWorld().Inverse();
    for (Matrix4x4& matrix : matrices)
        matrix = toLocal * matrix;
    for (std::size_t i = 0; i < result.vertices.size(); i++) {
        const BoneWeights& joint = drawn->boneWeights[i];
        Vector3 position;
        for (std::size_t j = 0; j < joint.bones.size(); j++) {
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
        return Transform({}, Object().LocalToWorld());
    std::vector<Matrix4x4> matrices;
    BoneMatrices(matrices);
    if (matrices.empty())
        return Transform(drawn->LocalBounds(), Object().LocalToWorld());
    // Every bone carries some of the mesh: the box around the whole mesh on each of them is large enough.
    Bounds bounds = Transform(drawn->LocalBounds(), matrices.front());
    for (const Matrix4x4& matrix : matrices) {
        const Bounds carried = Transform(drawn->LocalBounds(), matrix);
        bounds = bounds.Including(carried.Minimum()).Including(carried.Maximum());
    }
    return bounds;
}

void DescribeRenderers(Types& types)
{
    types.Add<Renderer>("Renderer")
        .Base<Component>()
        .Field("materials", &Renderer::materials)
        .Field("castsShadows", &Renderer::castsShadows)
        .Field("receivesShadows", &Renderer::receivesShadows);
    types.Add<MeshRenderer>("MeshRenderer").Base<Renderer>().Field("mesh", &MeshRenderer::mesh);
    types.Add<SkinnedMeshRenderer>("SkinnedMeshRenderer")
        .Base<Renderer>()
        .Field("mesh", &SkinnedMeshRenderer::mesh)
        .Field("bones", &SkinnedMeshRenderer::bones)
        .Field("blendShapeWeights", &SkinnedMeshRenderer::blendShapeWeights);
}

} // namespace Engine
