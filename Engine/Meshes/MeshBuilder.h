#pragma once

#include "Engine/Meshes/Mesh.h"

#include <memory>
#include <span>

namespace Engine {

// Puts low-poly shapes together into one mesh. Every shape goes where Place says, in the colour and the material slot
// of the last Paint; sizes are metres, all shapes stand around their middle.
class MeshBuilder {
public:
    void Place(const Matrix4x4& pose) { this->pose = pose; }
    void Paint(const Color& value, int materialSlot = 0);
    // What follows moves with this bone. Either all shapes of a mesh do so or none.
    void Bind(int value) { bone = value; }

    // The bevel is the width of the slanted edges, at most half the smallest side.
    void Box(Vector3 size, float bevel = 0);
    void Sphere(float radius, int sides = 16);
    // Upright. Cones and blunt cones too.
    void Cylinder(float bottomRadius, float topRadius, float height, int sides = 16);
    void Capsule(float radius, float height, int sides = 16);
    // A roof with two slopes, its ridge along z.
    void Gable(Vector3 size);
    // A side view drawn out to a width along x. The outline holds (z, y) once round, either way; it may be hollow, like
    // a bucket's, but must not cross itself. The bevel slants the edges of both sides.
    void Profile(std::vector<Vector2> outline, float width, float bevel = 0);
    // A flat, convex face, its corners clockwise as seen from the front. Colours, one for each corner, replace the
    // paint.
    void Face(std::span<const Vector3> corners, std::span<const Color> colors = {});
    void Face(std::initializer_list<Vector3> corners) { Face(std::span(corners)); }
    // An uneven lump with flat faces, for leaves and stones. Roughness from 0 to 1; equal seeds give equal lumps.
    // It has 80 faces, or 20 when it is coarse.
    void Lump(Vector3 size, float roughness, int seed, bool isCoarse = false);
    // A skin through oval rings that lie flat. Each may move with a bone of its own, so that the tube bends.
    struct TubeRing {
        Vector3 center;
        Vector2 size; // Along x and z.
        int bone = 0;
    };
    void Tube(const std::vector<TubeRing>& rings, int sides = 8);
    // A flat rectangle in the x-y plane, seen from -z.
    void Quad(Vector2 size);
    // All parts of another mesh; its own colours count where it has some, multiplied by the tint.
    void Add(const Mesh& other, const Color& tint = {});

    std::unique_ptr<Mesh> Finish();

private:
    struct Vertex {
        Vector3 position;
        Vector3 normal;
        Vector2 uv;
    };
    std::uint32_t AddVertex(const Vertex& vertex);
    // Turned so that it is seen from outside of a shape around the origin.
    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c);
    void AddFlatTriangle(Vector3 a, Vector3 b, Vector3 c);
    // A surface of revolution: radius and height of each ring from the top down, with the slope of its normal.
    struct Ring {
        float radius = 0;
        float height = 0;
        Vector2 normal; // Outwards, upwards.
    };
    void Turn(const std::vector<Ring>& rings, int sides);

    std::unique_ptr<Mesh> mesh = std::make_unique<Mesh>();
    Matrix4x4 pose;
    Color color;
    std::size_t slot = 0;
    int bone = -1;
    std::vector<Vector3> shape; // The vertices of the mesh before they were placed.
};

} // namespace Engine
