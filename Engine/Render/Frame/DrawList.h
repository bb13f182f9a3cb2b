#pragma once

#include "Engine/Base/Vectors.h"
#include "Engine/Objects/Layers.h"
#include "Engine/Render/Frame/Skyline.h"

#include <cstdint>
#include <span>
#include <unordered_map>
#include <vector>

namespace Engine {

class Material;
class Mesh;
class Renderer;

// The six sides of what a camera or the sun can see.
class Frustum {
public:
    // From the world to the clip space of OpenGL.
    explicit Frustum(const Matrix4x4& toClip);
    // Anywhere on their way, if they are given one.
    bool Touches(const Bounds& bounds, Vector3 way = {}) const;

private:
    Vector4 planes[6];
};

// The smallest upright box round another one that has been moved and turned.
Bounds Transform(const Bounds& bounds, const Matrix4x4& pose);

// The upper three rows of a matrix from a mesh to the world.
struct DrawPose {
    DrawPose() = default;
    explicit DrawPose(const Matrix4x4& matrix);
    Vector4 rows[3];
};

struct DrawPlace {
    DrawPose pose;
    Color tint;
};

// The same part of the same mesh in many places, drawn one after the other without a change of the surface.
struct DrawBatch {
    static constexpr std::uint32_t AllParts = ~0u;

    const Mesh* mesh = nullptr;
    const Material* material = nullptr; // None: the usual one.
    std::uint32_t part = 0;
    std::uint32_t firstPose = 0;
    std::uint32_t poseCount = 0;
    int firstBone = -1;          // Below 0: the mesh does not bend.
    bool receivesShadows = true; // And is so near that some are known.
    bool isNearLight = false;    // A point light reaches it.
};

// All poses of one frame.
struct DrawPoses {
    std::vector<DrawPlace> places;
    std::vector<DrawPose> bones;

    // The place of the renderer's first bone, below 0 when its mesh does not bend.
    int AddBones(const Renderer& renderer);
    void Clear();

private:
    std::unordered_map<const Renderer*, int> firstBones;
    std::vector<Matrix4x4> matrices;
};

// What one camera or the sun sees, put in order for the graphics card. Needs no window.
class DrawList {
public:
    struct Viewer {
        Matrix4x4 toClip;
        Vector3 position;
        LayerMask layers = LayerMask::Everything();
        float smallestSize = 0;               // Things that are smaller at a distance of 1 are left out.
        std::span<const Vector4> pointLights; // Position, and 1 / range.
        float deviation = 0;                  // How far a simpler mesh may stray from the true one, at a distance of 1.
        Matrix4x4 toShadowReach{{}};          // FrameValues::ToShadowReach. Without it shadows reach everywhere.
    };
    void Collect(const std::vector<Renderer*>& renderers, const Viewer& viewer, DrawPoses& poses);
    // Whether the shadow of a thing may fall on something in it, for the viewer for whom it was collected.
    bool ShowsShadowOf(const Bounds& caster, const Viewer& viewer, Vector3 toSun) const;
    // The least height of anything in it that takes shadows; endless without any.
    float Lowest() const { return lowest; }
    // Whether houses stand before all of it.
    bool IsHidden(const Bounds& bounds) const { return skyline.Hides(bounds); }

    const std::vector<DrawBatch>& Batches() const { return batches; }
    // Those from here on are blended, the farthest first.
    std::size_t FirstBlended() const { return firstBlended; }

private:
    struct Item {
        std::uint64_t order = 0;
        const Renderer* renderer = nullptr;
        const Mesh* mesh = nullptr;
        const Material* material = nullptr;
        std::uint32_t part = 0;
        bool receivesShadows = true;
        bool isNearLight = false;
    };
    void FindSkyline(const std::vector<Renderer*>& renderers, const Viewer& viewer, const Frustum& frustum);
    void AddParts(const Renderer& renderer, const Mesh& mesh, const Bounds& bounds, const Viewer& viewer);
    void MakeBatches(DrawPoses& poses);

    Skyline skyline;
    float lowest = 0;
    std::vector<Item> items;
    std::vector<DrawBatch> batches;
    std::size_t firstBlended = 0;
};

// The largest of the three.
float ScaleOf(const Renderer& renderer);
// None for what is too far off or has nothing to draw.
const Mesh* ChooseMesh(const Renderer& renderer, const Bounds& bounds, const DrawList::Viewer& viewer);

} // namespace Engine
