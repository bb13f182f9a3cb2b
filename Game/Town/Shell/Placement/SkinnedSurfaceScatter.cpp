/*
 * Scatters copies of a template over a skinned mesh. The present pose is baked into a temporary
 * mesh, whose triangles are listed with a running sum of their areas; each copy then draws a
 * triangle by area and a point within it. Points and normals are in the mesh's space until the
 * renderer's matrix takes them into the world.
 */
#include "Game/Town/Shell/Placement/SkinnedSurfaceScatter.h"

#include "Engine/Meshes/Mesh.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Placement/Spawn.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

// Draws points that are spread evenly over the triangles of a mesh.
class Surface {
public:
    explicit Surface(const Mesh& mesh)
        : mesh(mesh)
    {
        float area = 0;
        for (const auto& part : mesh.parts) {
            for (std::size_t i = 0; i + 2 < part.size(); i += 3) {
                const Triangle triangle{part[i], part[i + 1], part[i + 2]};
                const auto& [a, b, c] = triangle;
                const Vector3 from = mesh.vertices[a];
                area += Cross(mesh.vertices[b] - from, mesh.vertices[c] - from).Length() / 2;
                // Areas 1 and 3 are stored as 1 and 4. A draw of 0.5 finds the first triangle and
                // 2.5 the second, which so gets three quarters of the points.
                triangles.emplace_back(area, triangle);
            }
        }
    }

    float Area() const { return triangles.empty() ? 0 : triangles.back().first; }

    // Needs an area.
    std::pair<Vector3, Vector3> PointAndNormal() const
    {
        const float drawn = Random::Value() * Area();
        const auto found = std::ranges::lower_bound(triangles, drawn, {}, &std::pair<float, Triangle>::first);
        // Keeps a draw beyond the last sum, as rounding may give, on the last triangle. The list
        // must not be empty.
        const auto [a, b, c] = std::min(found, triangles.end() - 1)->second;
        float toB = Random::Value();
        float toC = Random::Value();
        // The two shares span a parallelogram; its outer half is folded back into the triangle,
        // which keeps the spread even. 0.7 and 0.6 become 0.3 and 0.4, leaving 0.3 for the first
        // corner.
        if (toB + toC > 1) {
            toB = 1 - toB;
            toC = 1 - toC;
        }
        const auto blend = [&](const std::vector<Vector3>& values) {
            return values[a] * (1 - toB - toC) + values[b] * toB + values[c] * toC;
        };
        // Without one normal for each vertex the result is a zero vector: the copy is not turned,
        // and surfaceOffset has no effect.
        const bool hasNormals = mesh.normals.size() == mesh.vertices.size();
        return {blend(mesh.vertices), hasNormals ? blend(mesh.normals).Normalized() : Vector3()};
    }

private:
    using Triangle = std::array<std::uint32_t, 3>;

    // Only a reference, so the mesh must outlive the surface; ScatterNow declares the pose first
    // for that reason.
    const Mesh& mesh;
    std::vector<std::pair<float, Triangle>> triangles; // Each with the area up to its end.
};

} // namespace

void SkinnedSurfaceScatter::OnWake()
{
    if (!skinned)
        skinned = Object().GetComponent<SkinnedMeshRenderer>();
}

void SkinnedSurfaceScatter::ScatterNow()
{
    if (!skinned || !original)
        return;
    Mesh pose;
    skinned->Bake(pose);
    const Surface surface(pose);
    constexpr float smallestArea = 1e-8f;
    // Also stops a mesh without triangles, whose area is 0, before a point is drawn from it.
    if (surface.Area() <= smallestArea)
        return;
    const Matrix4x4 toWorld = skinned->Object().LocalToWorld();
    for (int i = 0; i < count; i++) {
        const auto [point, normal] = surface.PointAndNormal();
        const Vector3 up = toWorld.TransformVector(normal).Normalized();
        const bool isTurned = alignToNormal && up != Vector3();
        // The offset is added before the transform and so grows with the object: 0.1 on a mesh
        // scaled by 2 ends 0.2 away.
        SpawnFor(*this, *original, toWorld.TransformPoint(point + normal * surfaceOffset),
            isTurned ? Quaternion::FromTo(Vector3::Up(), up) : Quaternion());
    }
}

void DescribeSkinnedSurfaceScatter(Engine::Types& types)
{
    // The described name "template" is a keyword in C++, so the member behind it has to be called
    // something else.
    types.Add<SkinnedSurfaceScatter>("SkinnedSurfaceScatter")
        .Base<Component>()
        .Field("skinned", &SkinnedSurfaceScatter::skinned)
        .Field("template", &SkinnedSurfaceScatter::original)
        .Field("count", &SkinnedSurfaceScatter::count)
        .Field("surfaceOffset", &SkinnedSurfaceScatter::surfaceOffset)
        .Field("alignToNormal", &SkinnedSurfaceScatter::alignToNormal)
        .Operation("ScatterNow", &SkinnedSurfaceScatter::ScatterNow);
}
