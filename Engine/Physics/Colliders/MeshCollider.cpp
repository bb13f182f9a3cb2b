/*
 * Turns a mesh into a Bullet shape for one scale: a hull for convex colliders, a triangle tree for
 * the others. MakeShape scales the vertices, shifts them so that their bounding box is centred on
 * the origin, and returns that centre beside the shape. Hull corners come from Hulls, a cache in
 * the current World that holds them unscaled; triangles go into a TriangleShape, which owns the
 * buffers Bullet reads.
 */
#include "Engine/Physics/Colliders/MeshCollider.h"

#include "Engine/Objects/World.h"
#include "Engine/Physics/Colliders/ColliderShape.h"
#include "Engine/Types/Types.h"

#include <LinearMath/btConvexHullComputer.h>

#include <algorithm>
#include <array>
#include <unordered_map>
#include <utility>

namespace Engine {
namespace {

constexpr float HullMargin = 0.005f; // By which a hull touches earlier than it looks. Metres.

// The array holds raw pointers into both vectors, so neither may be resized once Connect has run.
struct TriangleData {
    std::vector<btVector3> vertices;
    std::vector<int> indices;
    btTriangleIndexVertexArray array;
};

// TriangleData has to be the first base: bases are built in order, and the Bullet base reads the
// vectors through the array to build its tree.
class TriangleShape final : private TriangleData, public btBvhTriangleMeshShape {
public:
    explicit TriangleShape(TriangleData&& data)
        : TriangleData(std::move(data))
        , btBvhTriangleMeshShape(&Connect(), true)
    {
    }

    // The part's number tells which child of a compound was touched; the triangle takes the other place.
    void processAllTriangles(
        btTriangleCallback* callback, const btVector3& minimum, const btVector3& maximum) const override
    {
        struct Numbered final : btTriangleCallback {
            void processTriangle(btVector3* triangle, int, int index) override
            {
                // Connect adds a single indexed mesh, so the part number dropped here would be 0
                // each time.
                target->processTriangle(triangle, child, index);
            }
            btTriangleCallback* target = nullptr;
            int child = 0;
        } numbered;
        numbered.target = callback;
        // Bullet starts a shape's user index at -1; a shape that was given no number counts as
        // child 0.
        numbered.child = std::max(getUserIndex(), 0);
        btBvhTriangleMeshShape::processAllTriangles(&numbered, minimum, maximum);
    }

private:
    btStridingMeshInterface& Connect()
    {
        btIndexedMesh mesh;
        mesh.m_numTriangles = static_cast<int>(indices.size() / 3);
        mesh.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(indices.data());
        mesh.m_triangleIndexStride = 3 * sizeof(int);
        mesh.m_numVertices = static_cast<int>(vertices.size());
        mesh.m_vertexBase = reinterpret_cast<const unsigned char*>(vertices.data());
        mesh.m_vertexStride = sizeof(btVector3);
        array.addIndexedMesh(mesh);
        return array;
    }
};

// The corners of each mesh's hull. Finding them is dear, and they serve all its colliders at every scale.
class Hulls {
public:
    const std::vector<Vector3>& CornersOf(const Mesh& mesh)
    {
        // A new entry has version 0 and no corners, so a mesh needs another version than 0 to get
        // its first hull. After that, a changed version computes the corners anew.
        Hull& hull = hulls[mesh.Number()];
        if (std::exchange(hull.version, mesh.Version()) == mesh.Version())
            return hull.corners;
        btConvexHullComputer computer;
        // Needs at least one vertex, which MakeShape checks before. The two zeros keep Bullet from
        // shrinking the hull.
        computer.compute(&mesh.vertices[0].x, sizeof(Vector3), static_cast<int>(mesh.vertices.size()), 0, 0);
        hull.corners.clear();
        for (int i = 0; i < computer.vertices.size(); i++)
            hull.corners.push_back(FromBullet(computer.vertices[i]));
        return hull.corners;
    }

private:
    struct Hull {
        std::uint32_t version = 0;
        std::vector<Vector3> corners;
    };
    std::unordered_map<std::uint32_t, Hull> hulls; // By the mesh's number.
};

std::unique_ptr<btCollisionShape> MakeHull(const std::vector<btVector3>& corners)
{
    // Bullet copies the corners, so the caller's vector may go afterwards.
    auto hull =
        std::make_unique<btConvexHullShape>(&corners[0].x(), static_cast<int>(corners.size()), sizeof(btVector3));
    hull->setMargin(HullMargin);
    return hull;
}

} // namespace

void MeshCollider::SetSharedMesh(Mesh* value)
{
    // Not compared with the old value, since the same mesh may come back with other vertices.
    mesh = value;
    ShapeChanged();
}

void MeshCollider::SetConvex(bool value)
{
    if (std::exchange(isConvex, value) != value)
        ShapeChanged();
}

ColliderShape MeshCollider::MakeShape(Vector3 scale, bool isConvexOnly) const
{
    if (!mesh || mesh->vertices.empty())
        return {};
    const bool isHull = isConvex || isConvexOnly;
    const std::vector<Vector3>& vertices = isHull ? World::Current().Room<Hulls>().CornersOf(*mesh) : mesh->vertices;
    // With x from 1 to 3 and a scale of 2, the box spans 2 to 6, the centre is 4 and the stored
    // vertices run from -2 to 2.
    btVector3 minimum = ToBullet(vertices[0] * scale);
    btVector3 maximum = minimum;
    for (const Vector3 vertex : vertices) {
        minimum.setMin(ToBullet(vertex * scale));
        maximum.setMax(ToBullet(vertex * scale));
    }
    const btVector3 center = (minimum + maximum) / 2;
    TriangleData data;
    for (const Vector3 vertex : vertices)
        data.vertices.push_back(ToBullet(vertex * scale) - center);
    if (isHull)
        return {MakeHull(data.vertices), FromBullet(center)};
    // An odd number of negative axes turns triangles inside out. Swapping the last two corners, 0
    // 1 2 to 0 2 1, keeps the front outside.
    const bool isMirrored = scale.x * scale.y * scale.z < 0;
    for (const auto& part : mesh->parts) {
        // Leftover indices that make no full triangle are dropped, and so are triangles that name
        // a vertex the mesh lacks.
        for (std::size_t i = 0; i + 2 < part.size(); i += 3) {
            const auto [a, b, c] = std::array{part[i], part[i + (isMirrored ? 2 : 1)], part[i + (isMirrored ? 1 : 2)]};
            if (std::max({a, b, c}) < data.vertices.size())
                data.indices.insert(
                    data.indices.end(), {static_cast<int>(a), static_cast<int>(b), static_cast<int>(c)});
        }
    }
    if (data.indices.empty())
        return {};
    return {std::make_unique<TriangleShape>(std::move(data)), FromBullet(center)};
}

void DescribeMeshCollider(Types& types)
{
    types.Add<MeshCollider>("MeshCollider")
        .Base<Collider>()
        .Field("mesh", &MeshCollider::mesh)
        .Field("isConvex", &MeshCollider::isConvex);
}

} // namespace Engine
