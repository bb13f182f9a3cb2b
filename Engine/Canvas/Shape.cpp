/*
 * Builds the corners and triangle indices of flat rectangles and packs their colors.
 */
#include "Engine/Canvas/Shape.h"

#include "Engine/Meshes/Mesh.h"

#include <bit>

namespace Engine {

std::uint32_t PackColor(const Color& color)
{
    return std::bit_cast<std::uint32_t>(VertexColor(color));
}

void Shape::AddPiece(const Rect& place, const Rect& uv, std::uint32_t color)
{
    const float right = place.x + place.width;
    const float top = place.y + place.height;
    // From the lower left clockwise. The lower corners take the larger v, so uv.y is the upper
    // edge of the picture.
    vertices.push_back({{place.x, place.y}, {uv.x, uv.y + uv.height}, color});
    vertices.push_back({{place.x, top}, {uv.x, uv.y}, color});
    vertices.push_back({{right, top}, {uv.x + uv.width, uv.y}, color});
    vertices.push_back({{right, place.y}, {uv.x + uv.width, uv.y + uv.height}, color});
}

void AddPieceIndices(std::vector<std::uint32_t>& indices, std::uint32_t first)
{
    // A piece that begins at vertex 4 gives 4, 5, 6 and 4, 6, 7.
    for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u})
        indices.push_back(first + corner);
}

} // namespace Engine
