#pragma once

#include "Engine/Render/Overlay.h"

#include <vector>

namespace Engine {

class ParticleEmitter;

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
    enum class Kind { Plain, Lit, Glowing } kind = Kind::Plain;
};

// Unlit pictures that hang in the world: particles, labels.
struct FlatList {
    std::vector<FlatVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<FlatBatch> batches;

    void Clear();
    void Add(const FlatList& other);
    void Add(const OverlayList& list, const Matrix4x4& pose);
    // Turned towards a camera that stands like this.
    void Add(const ParticleEmitter& emitter, const Quaternion& cameraRotation);
};

} // namespace Engine
