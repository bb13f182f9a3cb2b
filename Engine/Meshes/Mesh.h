#pragma once

#include "Engine/Base/Vectors.h"
#include "Engine/Objects/Resources.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

// In a quarter of the room that a Color takes.
struct VertexColor {
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    std::uint8_t a = 255;

    VertexColor() = default;
    VertexColor(const Color& color);
    Color Unpacked() const;
    bool operator==(const VertexColor&) const = default;
};

struct BoneWeights {
    std::array<std::uint8_t, 4> bones{}; // Into SkinnedMeshRenderer::bones.
    std::array<float, 4> weights{};      // Sum 1.
};

struct BlendShape {
    std::string name;
    std::vector<Vector3> offsets; // One for each vertex.
};

// Triangles, clockwise when seen from the front. Change the arrays, then call Changed. What has as many entries as
// there are vertices counts; the rest may be empty.
class Mesh final : public Asset {
public:
    std::vector<Vector3> vertices;
    std::vector<Vector3> normals;
    std::vector<Vector4> tangents;
    std::vector<Vector2> uvs; // (0, 0) is the lower left corner of the texture.
    std::vector<VertexColor> colors;
    std::vector<BoneWeights> boneWeights;
    std::vector<Matrix4x4> bindPoses; // From the mesh to each bone, in the pose in which it was made.
    std::vector<BlendShape> blendShapes;
    // Indices of vertices, one list for each material slot.
    std::vector<std::vector<std::uint32_t>> parts;

    // The same with fewer triangles, for far views; it may have a simpler one in turn. It counts until Changed.
    void SetSimpler(std::unique_ptr<Mesh> mesh, float deviation);
    // The simplest one whose surface strays no farther from this one's, in the mesh's own units.
    const Mesh& SimplestWithin(float deviation) const;
    std::size_t TriangleCount() const;

    void Changed() { version++; }
    // Smooth across the triangles that share a vertex.
    void RecalculateNormals();
    // For normal maps; needs normals and uvs.
    void RecalculateTangents();
    const Bounds& LocalBounds() const;
    // The arrays alone; asset path and identity stay.
    void CopyFrom(const Mesh& other);

    // Simple shapes of size 1 around the origin, the assets "Shapes/Cube" and so on. Shared: do not change them.
    static Mesh& Cube();
    static Mesh& SoftCube(); // With bevelled edges.
    static Mesh& Sphere();
    static Mesh& Cylinder(); // Height 1, radius 0.5.
    static Mesh& Capsule();  // Height 2, radius 0.5.
    static Mesh& Quad();     // In the x-y plane, seen from -z.
    static Mesh& Plane();    // In the x-z plane, seen from above.

    std::uint32_t Version() const { return version; }

private:
    std::uint32_t version = 1;
    std::unique_ptr<Mesh> simpler;
    float simplerDeviation = 0;
    std::uint32_t simplerVersion = 0;
    mutable std::uint32_t boundsVersion = 0;
    mutable Bounds bounds;
};

} // namespace Engine
