#pragma once

#include "Game/Base/Names.h"

#include <string>

// What the builders have in common.
namespace Pieces {

// The colour, darker below 1 and lighter above.
Color Shaded(const Color& color, float share);
// A place on the map, (x, z), at a height.
constexpr Vector3 AtHeight(Vector2 place, float height)
{
    return {place.x, height, place.y};
}
// As seen from above.
constexpr Vector2 RightOf(Vector2 direction)
{
    return {direction.y, -direction.x};
}

// The material that shows the colours of a mesh.
Material* Painted();
// A new child that draws the mesh; it keeps a copy.
MeshRenderer& AddDrawn(SceneObject& parent, std::string name, const Mesh& mesh, Material* material = Painted());

} // namespace Pieces
