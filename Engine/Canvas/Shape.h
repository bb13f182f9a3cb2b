#pragma once

#include "Engine/Render/Overlay.h"

#include <cstdint>
#include <vector>

namespace Engine {

// Flat pieces with one texture. Four corners in turn make a piece; positions in units.
struct Shape {
    std::vector<OverlayVertex> vertices;
    const Texture* texture = nullptr; // None: the glyph atlas.
    bool isText = false;              // Its lines keep to whole pixels.

    void AddPiece(const Rect& place, const Rect& uv, std::uint32_t color);
};

// The two triangles of a piece that begins at this vertex.
void AddPieceIndices(std::vector<std::uint32_t>& indices, std::uint32_t first);

// Opacity, blue, green and red from the highest byte down.
std::uint32_t PackColor(const Color& color);

} // namespace Engine
