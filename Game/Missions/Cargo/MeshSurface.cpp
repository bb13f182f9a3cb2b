/*
 * Turns a mesh into a flat list of triangles, from which the areas are summed and random points
 * are drawn. A missing mesh gives an empty list, hence an area of 0 or the object's own position.
 */
#include "Game/Missions/Cargo/MeshSurface.h"

#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Render/Renderer.h"

#include <array>

namespace MeshSurface {
namespace {

std::vector<std::array<Vector3, 3>> TrianglesOf(const Mesh* mesh)
{
    if (!mesh)
        return {};
    std::vector<std::array<Vector3, 3>> triangles;
    for (const auto& part : mesh->parts) {
        // Three indices make a triangle; one or two left over at the end are ignored.
        for (std::size_t i = 0; i + 2 < part.size(); i += 3)
            triangles.push_back({mesh->vertices[part[i]], mesh->vertices[part[i + 1]], mesh->vertices[part[i + 2]]});
    }
    return triangles;
}

} // namespace

float TriangleArea(Vector3 a, Vector3 b, Vector3 c)
{
    // The cross product is as long as the parallelogram's area: sides of 3 and 4 at a right angle
    // give 12, so 6.
    return Cross(b - a, c - a).Length() / 2;
}

float CalculateMeshSurfaceArea(const Mesh* mesh)
{
    float area = 0;
    for (const auto& [a, b, c] : TrianglesOf(mesh))
        area += TriangleArea(a, b, c);
    return area;
}

float SurfaceAreaOfMeshFilter(const MeshRenderer* renderer)
{
    return CalculateMeshSurfaceArea(renderer ? renderer->mesh.Get() : nullptr);
}

Vector3 GetRandomPointFromMeshCollider(const SceneObject& object)
{
    const auto* collider = object.GetComponent<Engine::MeshCollider>();
    const auto triangles = TrianglesOf(collider ? collider->SharedMesh() : nullptr);
    if (triangles.empty())
        return object.Position();
    const auto& [a, b, c] = Random::Pick(triangles);
    const Vector3 onFarSide = Lerp(b, c, Random::Value());
    // The root spreads points evenly over the triangle: a value of 0.25 goes half way from a,
    // where the part passed holds a quarter of the area.
    return object.ToWorld(Lerp(a, onFarSide, std::sqrt(Random::Value())));
}

} // namespace MeshSurface
