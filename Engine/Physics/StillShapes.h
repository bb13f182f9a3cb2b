#pragma once

#include "Engine/Base/Vectors.h"
#include "Engine/Objects/Layers.h"

#include <optional>
#include <vector>

namespace Engine {

// A solid collider that no body moves, as the navigation mesh sees it.
struct StillShape {
    std::vector<Vector3> triangles; // Three corners each, in the world; the front looks out.
    // Of an upright box: what lies inside is no place to walk.
    std::vector<Vector3> footprint;
    float bottom = 0;
    float top = 0;
};

std::vector<StillShape> FindStillShapes(LayerMask layers);
// The nearest point of the same colliders on a ray.
std::optional<Vector3> RaycastStill(Vector3 origin, Vector3 direction, float distance, LayerMask layers);

} // namespace Engine
