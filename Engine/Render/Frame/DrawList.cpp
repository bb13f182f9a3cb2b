/*
 * Turns renderers into sorted batches for one viewer. Collect builds the skyline first, then drops
 * what is out of view, too small or hidden, picks a mesh for the rest and gives their filled parts
 * a 64-bit sorting key. Sorting brings like parts together, so that neighbours can share a batch,
 * while their poses are appended to the caller's DrawPoses. The skyline and the lowest height
 * outlive Collect, and ShowsShadowOf rests on both, so it has to be asked afterwards.
 */
#include "Engine/Render/Frame/DrawList.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Render/Screenshot.h"

#include <algorithm>
#include <bit>
#include <limits>

namespace Engine {
namespace {

constexpr int BlendedQueue = 3000;
constexpr int SolidQueue = 2000;

int QueueOf(const Material* material)
{
    return material && material->RenderQueue() >= 0 ? material->RenderQueue() : SolidQueue;
}

// Measures to the nearest point of the box, not to its centre. With a range of 10 (w is 0.1), a
// centre 12 away along x and an extent of 3, the gap is 9, and 0.9 is within reach.
bool Reaches(const Vector4& light, const Bounds& bounds)
{
    const auto outside = [](float away, float extent) { return std::max(std::abs(away) - extent, 0.0f); };
    const Vector3 away = Vector3(light.x, light.y, light.z) - bounds.center;
    const Vector3 gap{
        outside(away.x, bounds.extents.x), outside(away.y, bounds.extents.y), outside(away.z, bounds.extents.z)};
    return gap.Length() * light.w < 1;
}

bool IsWithinReach(const Bounds& bounds, const Matrix4x4& toReach)
{
    const Bounds there = Transform(bounds, toReach);
    const Vector3 nearest = there.Minimum();
    const Vector3 farthest = there.Maximum();
    return std::max({nearest.x, nearest.y, nearest.z}) < 1 && std::min({farthest.x, farthest.y, farthest.z}) > -1;
}

// 0 to 255. What hides others is drawn first, since hidden pixels cost little: near things before far ones, in bands
// wide enough for like things to be drawn together, and those beyond all shadows, which have shaders of their own, at
// last; then the vast layers of the ground, from the top down.
std::uint64_t TurnOf(const Bounds& bounds, float distance, bool receivesShadows)
{
    constexpr float Vast = 30;
    constexpr float Band = 20;
    // Small things get 0 to 7 and vast ones 8 to 255, so that within a queue the ground follows
    // them. At a distance of 50 the band is 2, from 120 on it is 6.
    if (bounds.extents.Length() < Vast)
        return receivesShadows ? static_cast<std::uint64_t>(std::min(distance / Band, 6.0f)) : 7;
    const float centimetres = bounds.Minimum().y * 100;
    return static_cast<std::uint64_t>(std::clamp(128.5f - centimetres, 8.0f, 255.0f));
}

} // namespace

// In clip space a point is inside if x, y and z lie between -w and w, which gives two planes for
// each axis. Their normals point inwards and are not of unit length: Touches needs the sign alone.
Frustum::Frustum(const Matrix4x4& toClip)
{
    const auto row = [&](int i) { return Vector4{toClip.m[i], toClip.m[4 + i], toClip.m[8 + i], toClip.m[12 + i]}; };
    const Vector4 w = row(3);
    for (int i = 0; i < 3; i++) {
        const Vector4 r = row(i);
        planes[i * 2] = {w.x + r.x, w.y + r.y, w.z + r.z, w.w + r.w};
        planes[i * 2 + 1] = {w.x - r.x, w.y - r.y, w.z - r.z, w.w - r.w};
    }
}

bool Frustum::Touches(const Bounds& bounds, Vector3 way) const
{
    return std::ranges::all_of(planes, [&](const Vector4& plane) {
        const float middle =
            plane.x * bounds.center.x + plane.y * bounds.center.y + plane.z * bounds.center.z + plane.w;
        // How far the box extends along the normal. It fails if its innermost corner is outside
        // some plane, so a box near an edge of the view may pass without being in it. A way that
        // leads outwards adds nothing, since the box also stands at its start.
        const float reach = std::abs(plane.x) * bounds.extents.x + std::abs(plane.y) * bounds.extents.y
            + std::abs(plane.z) * bounds.extents.z;
        return middle + reach + std::max(Dot({plane.x, plane.y, plane.z}, way), 0.0f) >= 0;
    });
}

Bounds Transform(const Bounds& bounds, const Matrix4x4& pose)
{
    // Absolute values pick the corner farthest out on each axis: a cube with extents of 1, turned
    // by 45 degrees, gets about 1.41 on two of them.
    const auto reach = [&](int row) {
        return std::abs(pose.m[row]) * bounds.extents.x + std::abs(pose.m[4 + row]) * bounds.extents.y
            + std::abs(pose.m[8 + row]) * bounds.extents.z;
    };
    return {pose.TransformPoint(bounds.center), {reach(0), reach(1), reach(2)}};
}

DrawPose::DrawPose(const Matrix4x4& matrix)
{
    for (int row = 0; row < 3; row++)
        rows[row] = {matrix.m[row], matrix.m[4 + row], matrix.m[8 + row], matrix.m[12 + row]};
}

int DrawPoses::AddBones(const Renderer& renderer)
{
    // The place is reserved before it is known whether there are bones. A renderer met again
    // before Clear thus has its bones stored once, and the -1 of an unbending mesh is remembered
    // too.
    const auto [place, isNew] = firstBones.emplace(&renderer, static_cast<int>(bones.size()));
    if (!isNew)
        return place->second;
    matrices.clear();
    renderer.BoneMatrices(matrices);
    if (matrices.empty())
        place->second = -1;
    for (const Matrix4x4& matrix : matrices)
        bones.emplace_back(matrix);
    return place->second;
}

void DrawPoses::Clear()
{
    places.clear();
    bones.clear();
    firstBones.clear();
}

void DrawList::Collect(const std::vector<Renderer*>& renderers, const Viewer& viewer, DrawPoses& poses)
{
    items.clear();
    lowest = std::numeric_limits<float>::max();
    const Frustum frustum(viewer.toClip);
    FindSkyline(renderers, viewer, frustum);
    for (const Renderer* renderer : renderers) {
        if (!viewer.layers.Has(renderer->Object().Layer()))
            continue;
        const Bounds bounds = renderer->WorldBounds();
        // The length of the extents is half the diagonal. With a smallestSize of 0.01, a thing 100
        // away needs a length of at least 1.
        if (!frustum.Touches(bounds)
            || bounds.extents.Length() < viewer.smallestSize * Distance(bounds.center, viewer.position))
            continue;
        const Mesh* mesh = ChooseMesh(*renderer, bounds, viewer);
        if (!mesh || skyline.Hides(bounds))
            continue;
        AddParts(*renderer, *mesh, bounds, viewer);
        if (renderer->receivesShadows)
            lowest = std::min(lowest, bounds.Minimum().y);
    }
    MakeBatches(poses);
}

bool DrawList::ShowsShadowOf(const Bounds& caster, const Viewer& viewer, Vector3 toSun) const
{
    constexpr float LowestSun = 0.01f;
    // The shadow is followed down to the lowest thing that takes one. With the caster's top 10
    // above that and toSun.y at 0.5, it runs 20 times toSun away from the sun. LowestSun limits
    // this to 100 times the height, also for a sun below the horizon.
    const float height = std::max(caster.Maximum().y - lowest, 0.0f);
    const Vector3 shadow = toSun * -(height / std::max(toSun.y, LowestSun));
    return Frustum(viewer.toClip).Touches(caster, shadow)
        && !skyline.Hides(caster.Including(caster.Minimum() + shadow).Including(caster.Maximum() + shadow));
}

void DrawList::FindSkyline(const std::vector<Renderer*>& renderers, const Viewer& viewer, const Frustum& frustum)
{
    skyline.Begin(viewer.position);
    for (const Renderer* renderer : renderers) {
        if (renderer->opaqueBox.extents.y > 0 && viewer.layers.Has(renderer->Object().Layer())
            && frustum.Touches(renderer->WorldBounds()))
            skyline.Add(renderer->opaqueBox, renderer->Object().LocalToWorld());
    }
    skyline.Finish();
}

void DrawList::AddParts(const Renderer& renderer, const Mesh& mesh, const Bounds& bounds, const Viewer& viewer)
{
    const float distance = Distance(bounds.center, viewer.position);
    const bool receivesShadows = renderer.receivesShadows && IsWithinReach(bounds, viewer.toShadowReach);
    const bool isNearLight =
        std::ranges::any_of(viewer.pointLights, [&](const Vector4& light) { return Reaches(light, bounds); });
    for (std::uint32_t part = 0; part < mesh.parts.size(); part++) {
        if (mesh.parts[part].empty())
            continue;
        // Parts beyond the last material share it: with two materials, part 2 takes slot 2, the
        // second one. Without materials the slot is 0 and the material null.
        const std::size_t slot = std::min<std::size_t>(part + 1, renderer.materials.size());
        const Material* material = slot > 0 ? renderer.materials[slot - 1].Get() : nullptr;
        const auto queue = static_cast<std::uint64_t>(QueueOf(material));
        std::uint64_t order = queue << 48;
        // The queue has the top 16 bits; below it come 8 for the turn, 16 for the material and 24
        // for the mesh. Numbers too long for their field are cut, which costs batches at worst,
        // since MakeBatches compares pointers.
        if (queue < BlendedQueue) {
            const std::uint64_t materialNumber = material ? material->Number() & 0xFFFF : 0;
            order |=
                TurnOf(bounds, distance, receivesShadows) << 40 | materialNumber << 24 | (mesh.Number() & 0xFFFFFF);
        } else {
            // The farthest first. The bits of a positive float grow with it.
            order |= ~std::bit_cast<std::uint32_t>(distance);
        }
        items.push_back({order, &renderer, &mesh, material, part, receivesShadows, isNearLight});
    }
}

void DrawList::MakeBatches(DrawPoses& poses)
{
    std::ranges::stable_sort(items, {}, &Item::order);
    batches.clear();
    firstBlended = 0;
    for (const Item& item : items) {
        const int firstBone = poses.AddBones(*item.renderer);
        const DrawBatch* last = batches.empty() ? nullptr : &batches.back();
        // A bending mesh gets a batch to itself, because a batch has room for one first bone.
        const bool joins = last && firstBone < 0 && last->firstBone < 0 && last->mesh == item.mesh
            && last->material == item.material && last->part == item.part
            && last->receivesShadows == item.receivesShadows && last->isNearLight == item.isNearLight;
        if (!joins) {
            const auto firstPose = static_cast<std::uint32_t>(poses.places.size());
            batches.push_back(
                {item.mesh, item.material, item.part, firstPose, 0, firstBone, item.receivesShadows, item.isNearLight});
            // Blended parts sort last, so the count after the latest solid batch is the index of
            // the first blended one.
            if (item.order >> 48 < BlendedQueue)
                firstBlended = batches.size();
        }
        batches.back().poseCount++;
        poses.places.push_back({DrawPose(item.renderer->Object().LocalToWorld()), item.renderer->tint});
    }
}

float ScaleOf(const Renderer& renderer)
{
    const Vector3 scale = renderer.Object().Scale();
    return std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
}

const Mesh* ChooseMesh(const Renderer& renderer, const Bounds& bounds, const DrawList::Viewer& viewer)
{
    const float distance = Distance(bounds.center, viewer.position);
    if (renderer.viewDistance > 0 && distance > renderer.viewDistance)
        return nullptr;
    const float detailBias = DetailBias();
    const Mesh* mesh = renderer.MeshSeenFrom(distance / detailBias);
    if (!mesh)
        return nullptr;
    // The allowance grows with the distance to the near side of the sphere round the box; dividing
    // by the scale puts it in the mesh's own measure. With a deviation of 0.001, a distance of
    // 110, a radius of 10, a bias of 1 and a scale of 2 it is 0.05.
    mesh =
        &mesh->SimplestWithin(viewer.deviation * (distance - bounds.extents.Length()) / detailBias / ScaleOf(renderer));
    return mesh->vertices.empty() ? nullptr : mesh;
}

} // namespace Engine
