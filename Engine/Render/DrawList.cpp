/*
 * Chooses what a viewer sees and packs it into batches. Collect drops renderers by layer, size and
 * frustum, gives each remaining part a 64-bit order, sorts by it and lets MakeBatches join equal
 * neighbours. The items and batches start afresh each time, but poses and bones are appended to
 * what DrawPoses holds already, so batches refer to them by index.
 */
#include "Engine/Render/DrawList.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Render/Renderer.h"

#include <algorithm>
#include <bit>

namespace Engine {
namespace {

constexpr int BlendedQueue = 3000;
constexpr int SolidQueue = 2000;

// Without a material, or with a negative queue, a part counts as solid.
int QueueOf(const Material* material)
{
    return material && material->RenderQueue() >= 0 ? material->RenderQueue() : SolidQueue;
}

} // namespace

// A point is in view where -w <= x <= w, and likewise for y and z. Each half gives one plane, w +
// x >= 0 and w - x >= 0. They stay unnormalized, as only the sign counts.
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

bool Frustum::Touches(const Bounds& bounds) const
{
    return std::ranges::all_of(planes, [&](const Vector4& plane) {
        const float middle =
            plane.x * bounds.center.x + plane.y * bounds.center.y + plane.z * bounds.center.z + plane.w;
        const float reach = std::abs(plane.x) * bounds.extents.x + std::abs(plane.y) * bounds.extents.y
            + std::abs(plane.z) * bounds.extents.z;
        // Outside only if wholly behind one plane. For plane (1, 0, 0, 2) and a centre at x = -3
        // the middle is -1: an extent of 1.5 still touches, one of 0.5 does not. A box near a
        // corner of the view may pass though unseen.
        return middle + reach >= 0;
    });
}

DrawPose::DrawPose(const Matrix4x4& matrix)
{
    for (int row = 0; row < 3; row++)
        rows[row] = {matrix.m[row], matrix.m[4 + row], matrix.m[8 + row], matrix.m[12 + row]};
}

void DrawList::Collect(const std::vector<Renderer*>& renderers, const Viewer& viewer, DrawPoses& poses)
{
    items.clear();
    const Frustum frustum(viewer.toClip);
    for (const Renderer* renderer : renderers) {
        if (!viewer.layers.Has(renderer->Object().Layer()) || (viewer.wantsShadowsOnly && !renderer->castsShadows))
            continue;
        const Mesh* mesh = renderer->DrawnMesh();
        if (!mesh || mesh->vertices.empty())
            continue;
        const Bounds bounds = renderer->WorldBounds();
        // For a camera, smallestSize is a share of the distance: 0.01 at distance 100 drops
        // extents shorter than 1. For shadows it is a plain length.
        const float distance = viewer.wantsShadowsOnly ? 1 : Distance(bounds.center, viewer.position);
        if (bounds.extents.SquaredLength() < viewer.smallestSize * viewer.smallestSize * distance * distance
            || !frustum.Touches(bounds))
            continue;
        if (viewer.wantsShadowsOnly)
            items.push_back({mesh->Number(), renderer, mesh, nullptr, DrawBatch::AllParts});
        else
            AddParts(*renderer, *mesh, distance);
    }
    std::ranges::stable_sort(items, {}, &Item::order);
    MakeBatches(poses);
}

void DrawList::AddParts(const Renderer& renderer, const Mesh& mesh, float distance)
{
    for (std::uint32_t part = 0; part < mesh.parts.size(); part++) {
        if (mesh.parts[part].empty())
            continue;
        // Parts beyond the last material share it: with two materials, four parts get slots 1, 2,
        // 2, 2. Slot 0 means there are none.
        const std::size_t slot = std::min<std::size_t>(part + 1, renderer.materials.size());
        const Material* material = slot > 0 ? renderer.materials[slot - 1].Get() : nullptr;
        const int queue = QueueOf(material);
        // Solid things by material and mesh, blended ones by distance. The bits of a positive float grow with it.
        const std::uint64_t rest = queue < BlendedQueue
            ? static_cast<std::uint64_t>(material ? material->Number() & 0xFFFFFF : 0) << 24
                | (mesh.Number() & 0xFFFFFF)
            : ~std::bit_cast<std::uint32_t>(distance);
        // The queue fills the bits from 48 up, so it outweighs the rest. Inverting puts far
        // blended parts first: 2.0 gives 0xBFFFFFFF, below 0xC07FFFFF for 1.0. Numbers cut to 24
        // bits may coincide, which only costs batches, as MakeBatches compares pointers.
        items.push_back({static_cast<std::uint64_t>(queue) << 48 | rest, &renderer, &mesh, material, part});
    }
}

void DrawList::MakeBatches(DrawPoses& poses)
{
    batches.clear();
    firstBlended = 0;
    for (const Item& item : items) {
        const bool isBlended = item.order >> 48 >= BlendedQueue;
        boneMatrices.clear();
        if (const auto* skinned = dynamic_cast<const SkinnedMeshRenderer*>(item.renderer))
            skinned->BoneMatrices(boneMatrices);

        const DrawBatch* last = batches.empty() ? nullptr : &batches.back();
        // Only the last batch is tried, so joining depends on the sort. A skinned item stays
        // alone, because a batch has room for one firstBone.
        const bool joins = last && boneMatrices.empty() && last->firstBone < 0 && last->mesh == item.mesh
            && last->material == item.material && last->part == item.part
            && last->receivesShadows == item.renderer->receivesShadows;
        if (!joins) {
            batches.push_back({item.mesh, item.material, item.part, static_cast<std::uint32_t>(poses.places.size()), 0,
                -1, item.renderer->receivesShadows});
            if (!isBlended)
                firstBlended = batches.size();
        }
        DrawBatch& batch = batches.back();
        batch.poseCount++;
        if (!boneMatrices.empty()) {
            batch.firstBone = static_cast<int>(poses.bones.size());
            for (const Matrix4x4& matrix : boneMatrices)
                poses.bones.emplace_back(matrix);
        }
        // Added for each item, joined or not, so the poses of a batch lie in one run of poseCount
        // from its first index.
        poses.places.emplace_back(item.renderer->Object().LocalToWorld());
    }
}

} // namespace Engine
