#pragma once

#include "Engine/Base/Vectors.h"

#include <cstdint>
#include <span>
#include <vector>

namespace Engine {

class Texture;

// What the canvas hands to the renderer: flat triangles over the finished picture.
struct OverlayVertex {
    Vector2 position;                 // Pixels of the screen from its lower left corner.
    Vector2 uv;                       // (0, 0) is the top left pixel of the texture.
    std::uint32_t color = 0xFFFFFFFF; // Opacity, blue, green, red from the highest byte down; not multiplied.
};

struct OverlayBatch {
    const Texture* texture = nullptr; // None: plain colour.
    Rect clip;                        // Pixels; no size: the whole screen.
    std::uint32_t firstIndex = 0;
    std::uint32_t indexCount = 0;
};

struct OverlayList {
    std::vector<OverlayVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<OverlayBatch> batches;

    void Clear()
    {
        vertices.clear();
        indices.clear();
        batches.clear();
    }
};

// Inside the layout stage: the list is drawn once, over the picture of this frame, in the order of these calls.
void DrawOverlay(const OverlayList& list);

} // namespace Engine
