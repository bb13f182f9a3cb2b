#pragma once

#include "Game/Base/Names.h"

// Measures of the triangles of a mesh, for fitting cargo to a hold.
namespace MeshSurface {

float TriangleArea(Vector3 a, Vector3 b, Vector3 c);
// In the mesh's own space. 0 for none.
float CalculateMeshSurfaceArea(const Mesh* mesh);
float SurfaceAreaOfMeshFilter(const MeshRenderer* renderer);
// In the world, on any triangle with the same chance. The object's position when it has no mesh collider.
Vector3 GetRandomPointFromMeshCollider(const SceneObject& object);

} // namespace MeshSurface
