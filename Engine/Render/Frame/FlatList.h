#pragma once

#include "Engine/Render/Overlay.h"

#include <vector>

namespace Engine {

class ParticleEmitter;
class SceneObject;

struct FlatVertex {
    Vector3 position;                 // In the world.
    Vector2 uv;                       // (0, 0) is the top left pixel of the texture.
    std::uint32_t color = 0xFFFFFFFF; // As in OverlayVertex.
};

struct FlatBatch {
    const Texture* texture = nullptr; // None: plain colour.
    Vector3 center;                   // By which the batches are put in order.
    std::uint32_t firstIndex = 0;
    std::uint32_t indexCount = 0;
    bool glows = false; // Adds its own light; the others are lit.
};

// The particles of one view, as flat pictures in the world.
struct FlatList {
    std::vector<FlatVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<FlatBatch> batches;

    void Clear();
    // Turned towards the viewer, and faded where they would hide what is behind them.
    void Add(const ParticleEmitter& emitter, const SceneObject& viewer);
};

} // namespace Engine
