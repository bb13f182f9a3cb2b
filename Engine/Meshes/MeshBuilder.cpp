/*
 * Builds one mesh out of simple shapes, appended one after another to the same arrays. Vertices go
 * in through AddVertex, which applies the current pose, color and bone and keeps the unposed place
 * in shape, whose size also gives the next index. Triangles go to the current slot, either through
 * AddTriangle, which turns them away from the shape's origin, or straight into parts, where the
 * order of the corners decides. Finish gives the mesh away, so nothing can be added after it.
 */
#include "Engine/Meshes/MeshBuilder.h"

#include "Engine/Meshes/Outline.h"

#include <algorithm>
#include <array>
#include <map>
#include <numbers>
#include <random>
#include <utility>

namespace Engine {

// Holds for what is added from now on. A negative slot counts as 0, since the cast would make it
// huge.
void MeshBuilder::Paint(const Color& value, int materialSlot)
{
    color = value;
    slot = static_cast<std::size_t>(std::max(materialSlot, 0));
}

std::uint32_t MeshBuilder::AddVertex(const Vertex& vertex)
{
    // The inverse of a scale turns normals the right way.
    Vector3 normal = vertex.normal;
    const Vector3 axes[] = {pose.TransformVector(Vector3::Right()), pose.TransformVector(Vector3::Up()),
        pose.TransformVector(Vector3::Forward())};
    // With x stretched to 2, a normal (0.6, 0.8, 0) becomes (0.3, 0.8, 0) before it is normalized:
    // the surface got flatter, so the normal leans more to y. The axes must be at right angles and
    // none of length zero.
    normal = axes[0] * (normal.x / axes[0].SquaredLength()) + axes[1] * (normal.y / axes[1].SquaredLength())
        + axes[2] * (normal.z / axes[2].SquaredLength());

    // Kept without the pose, because AddTriangle tells inside from outside by the shape's own
    // origin.
    shape.push_back(vertex.position);
    mesh->vertices.push_back(pose.TransformPoint(vertex.position));
    mesh->normals.push_back(normal.Normalized());
    mesh->uvs.push_back(vertex.uv);
    mesh->colors.push_back(color);
    // Weights count only with an entry for each vertex, so a bone has to be set for the whole mesh
    // or for none of it. Its index must fit into a byte.
    if (bone >= 0)
        mesh->boneWeights.push_back({{static_cast<std::uint8_t>(bone)}, {1}});
    return static_cast<std::uint32_t>(shape.size() - 1);
}

// Adds a triangle that faces away from the shape's origin, whichever way round its corners are
// given. That suits shapes that surround the origin; others write to parts themselves.
void MeshBuilder::AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c)
{
    const Vector3 normal = Cross(shape[b] - shape[a], shape[c] - shape[a]);
    // Drops triangles without area, which Box and Turn rely on where corners coincide.
    if (normal.SquaredLength() < 1e-16f)
        return;
    if (Dot(normal, shape[a] + shape[b] + shape[c]) < 0)
        std::swap(b, c);
    mesh->parts.resize(std::max(mesh->parts.size(), slot + 1));
    mesh->parts[slot].insert(mesh->parts[slot].end(), {a, b, c});
}

// Three vertices of its own keep the triangle's edges hard. The normal gets the same test against
// the origin as the winding in AddTriangle, so the two agree.
void MeshBuilder::AddFlatTriangle(Vector3 a, Vector3 b, Vector3 c)
{
    Vector3 normal = Cross(b - a, c - a).Normalized();
    if (Dot(normal, a + b + c) < 0)
        normal = -normal;
    AddTriangle(AddVertex({a, normal, {}}), AddVertex({b, normal, {1, 0}}), AddVertex({c, normal, {0.5f, 1}}));
}

void MeshBuilder::Box(Vector3 size, float bevel)
{
    const std::array<float, 3> half{size.x / 2, size.y / 2, size.z / 2};
    bevel = std::clamp(bevel, 0.0f, std::min({half[0], half[1], half[2]}));

    // Four corners of each side; slanted edges and corners join them and shade softly from one side to the next.
    std::uint32_t corners[3][2][2][2]; // Axis, its sign, signs of the next two axes.
    for (int axis = 0; axis < 3; axis++) {
        for (int corner = 0; corner < 8; corner++) {
            // The first bit is the sign of the side's own axis, the only one to reach the full
            // half. In a cube of size 1 with bevel 0.1, corner 6 (bits 1, 1, 0) of axis 0 lies at
            // (0.5, 0.4, -0.4).
            const std::array<int, 3> bits{corner >> 2, corner >> 1 & 1, corner & 1};
            std::array<float, 3> position{};
            std::array<float, 3> normal{};
            for (int i = 0; i < 3; i++) {
                const int other = (axis + i) % 3;
                position[other] = (bits[i] ? 1.0f : -1.0f) * (half[other] - (i == 0 ? 0 : bevel));
            }
            normal[axis] = bits[0] ? 1.0f : -1.0f;
            const Vector3 place{position[0], position[1], position[2]};
            const Vector2 uv = axis == 0 ? Vector2{place.z / size.z, place.y / size.y}
                : axis == 1              ? Vector2{place.x / size.x, place.z / size.z}
                                         : Vector2{place.x / size.x, place.y / size.y};
            corners[axis][bits[0]][bits[1]][bits[2]] =
                AddVertex({place, {normal[0], normal[1], normal[2]}, uv + Vector2{0.5f, 0.5f}});
        }
    }
    const auto addQuad = [this](std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    };
    // Six sides and twelve edges of two triangles and eight corners of one make 44. Without a
    // bevel, edges and corners have no area and drop out, which leaves 12 triangles and hard
    // edges.
    for (int axis = 0; axis < 3; axis++) {
        for (int sign = 0; sign < 2; sign++) {
            const auto& side = corners[axis][sign];
            addQuad(side[0][0], side[0][1], side[1][1], side[1][0]);
            // The edge to the next axis' side.
            const auto& next = corners[(axis + 1) % 3];
            // Indices begin with a side's own axis and go round, so this side's sign comes last in
            // the next side's corners.
            for (int nextSign = 0; nextSign < 2; nextSign++)
                addQuad(side[nextSign][0], side[nextSign][1], next[nextSign][1][sign], next[nextSign][0][sign]);
        }
    }
    for (int corner = 0; corner < 8; corner++) {
        const int x = corner >> 2;
        const int y = corner >> 1 & 1;
        const int z = corner & 1;
        // The same corner on its three sides, the signs rotated to begin with each side's axis.
        AddTriangle(corners[0][x][y][z], corners[1][y][z][x], corners[2][z][x][y]);
    }
}

// Sweeps a profile around the y axis. Rings go from top to bottom and there must be at least one;
// a ring's normal has x outwards and y up.
void MeshBuilder::Turn(const std::vector<Ring>& rings, int sides)
{
    sides = std::max(sides, 3);
    const auto first = static_cast<std::uint32_t>(shape.size());
    const float top = rings.front().height;
    // A flat disc has no height; the lower limit avoids dividing by zero and gives it v = 1
    // throughout.
    const float height = std::max(top - rings.back().height, 1e-6f);
    for (const Ring& ring : rings) {
        // One vertex more than there are sides: the first and last share a place but need u = 0
        // and u = 1, or the texture would run backwards across the last side.
        for (int i = 0; i <= sides; i++) {
            const float turn = static_cast<float>(i) / static_cast<float>(sides);
            const float angle = turn * 2 * std::numbers::pi_v<float>;
            const Vector3 outwards{std::sin(angle), 0, std::cos(angle)};
            AddVertex({outwards * ring.radius + Vector3::Up() * ring.height,
                outwards * ring.normal.x + Vector3::Up() * ring.normal.y, {turn, 1 - (top - ring.height) / height}});
        }
    }
    const auto stride = static_cast<std::uint32_t>(sides + 1);
    for (std::uint32_t ring = 0; ring + 1 < rings.size(); ring++) {
        for (std::uint32_t i = 0; i + 1 < stride; i++) {
            const std::uint32_t corner = first + ring * stride + i;
            // Next to a ring of radius 0 one of these two has no area, and AddTriangle drops it.
            AddTriangle(corner, corner + 1, corner + stride + 1);
            AddTriangle(corner, corner + stride + 1, corner + stride);
        }
    }
}

void MeshBuilder::Sphere(float radius, int sides)
{
    Capsule(radius, radius * 2, sides);
}

void MeshBuilder::Capsule(float radius, float height, int sides)
{
    const int steps = std::max(sides / 4, 2); // From a pole to the widest ring.
    // The height includes the round ends; anything up to twice the radius gives a sphere.
    const float middle = std::max(height / 2 - radius, 0.0f);
    std::vector<Ring> rings;
    for (int half = 0; half < 2; half++) {
        for (int i = 0; i <= steps; i++) {
            // Without a straight part the halves share their widest ring, so it is added once: 16
            // sides give a sphere 9 rings and a longer capsule 10.
            if (half == 1 && i == 0 && middle == 0)
                continue;
            const float angle = (static_cast<float>(half) + static_cast<float>(i) / static_cast<float>(steps))
                * std::numbers::pi_v<float> / 2;
            const Vector2 normal{std::sin(angle), std::cos(angle)};
            rings.push_back({normal.x * radius, normal.y * radius + (half == 0 ? middle : -middle), normal});
        }
    }
    Turn(rings, sides);
}

void MeshBuilder::Cylinder(float bottomRadius, float topRadius, float height, int sides)
{
    // A wall that narrows upwards looks upwards: bottom 1, top 0 and height 1 give (0.71, 0.71).
    const Vector2 slope = Vector2{height, bottomRadius - topRadius}.Normalized();
    const float half = height / 2;
    Turn({{topRadius, half, slope}, {bottomRadius, -half, slope}}, sides);
    // Caps have vertices of their own, so the rim stays a hard edge. A pointed end needs none.
    if (topRadius > 0)
        Turn({{0, half, {0, 1}}, {topRadius, half, {0, 1}}}, sides);
    if (bottomRadius > 0)
        Turn({{0, -half, {0, -1}}, {bottomRadius, -half, {0, -1}}}, sides);
}

// A prism with its ridge along z above the middle. The origin lies inside, so each side's normal
// can be turned away from it.
void MeshBuilder::Gable(Vector3 size)
{
    const Vector3 half = size / 2;
    const auto addSide = [this](std::initializer_list<Vector3> corners) {
        const std::vector<Vector3> points(corners);
        Vector3 normal = Cross(points[1] - points[0], points[2] - points[0]).Normalized();
        if (Dot(normal, points[0] + points[1] + points[2]) < 0)
            normal = -normal;
        std::vector<std::uint32_t> indices;
        constexpr Vector2 uvs[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
        for (std::size_t i = 0; i < points.size(); i++)
            indices.push_back(AddVertex({points[i], normal, uvs[i]}));
        for (std::size_t i = 2; i < points.size(); i++)
            AddTriangle(indices[0], indices[i - 1], indices[i]);
    };
    for (const float side : {-1.0f, 1.0f}) {
        addSide({{side * half.x, -half.y, -half.z}, {side * half.x, -half.y, half.z}, {0, half.y, half.z},
            {0, half.y, -half.z}});
        addSide({{-half.x, -half.y, side * half.z}, {half.x, -half.y, side * half.z}, {0, half.y, side * half.z}});
    }
    addSide({{-half.x, -half.y, -half.z}, {half.x, -half.y, -half.z}, {half.x, -half.y, half.z},
        {-half.x, -half.y, half.z}});
}

// The order of the corners decides which way the face looks, so it may lie anywhere around the
// origin. The fan from the first corner fills convex outlines. Colors replace the painted one
// corner by corner, as far as they go.
void MeshBuilder::Face(std::span<const Vector3> corners, std::span<const Color> colors)
{
    Vector3 normal;
    // The sum is as long as twice the area, so it holds even if the first three corners lie in one
    // line. Fewer than three corners leave it at zero and add nothing.
    for (std::size_t i = 2; i < corners.size(); i++)
        normal += Cross(corners[i - 1] - corners[0], corners[i] - corners[0]);
    if (normal.SquaredLength() < 1e-16f)
        return;
    normal = normal / normal.Length();
    const auto first = static_cast<std::uint32_t>(shape.size());
    for (std::size_t i = 0; i < corners.size(); i++) {
        AddVertex({corners[i], normal, {}});
        if (i < colors.size())
            mesh->colors.back() = colors[i];
    }
    mesh->parts.resize(std::max(mesh->parts.size(), slot + 1));
    for (std::uint32_t i = 2; i < corners.size(); i++)
        mesh->parts[slot].insert(mesh->parts[slot].end(), {first, first + i - 1, first + i});
}

void MeshBuilder::Profile(std::vector<Vector2> outline, float width, float bevel)
{
    if (outline.size() < 3)
        return;
    // Face goes by the order of corners, so the outline must run the same way round each time.
    if (Outline::Area(outline) < 0)
        std::ranges::reverse(outline);
    const float half = width / 2;
    bevel = std::clamp(bevel, 0.0f, std::max(half, 0.0f));
    // Paired with the outline by index below, so it must keep the number and order of the points.
    const std::vector<Vector2> side = Outline::Shrunk(outline, bevel);
    // The outline's x becomes z; the width goes along x.
    const auto at = [](Vector2 point, float x) { return Vector3(x, point.y, point.x); };
    for (const auto& [a, b, c] : Outline::Triangles(side)) {
        Face({at(side[a], -half), at(side[b], -half), at(side[c], -half)});
        Face({at(side[c], half), at(side[b], half), at(side[a], half)});
    }
    // With width 1 and bevel 0.1 the flat sides lie at x = -0.5 and 0.5, the rims at -0.4 and 0.4.
    // A bevel of half the width leaves the middle quad no area, and Face drops it.
    const float rim = half - bevel;
    for (std::size_t a = 0; a < outline.size(); a++) {
        const std::size_t b = (a + 1) % outline.size();
        Face({at(side[b], -half), at(side[a], -half), at(outline[a], -rim), at(outline[b], -rim)});
        Face({at(outline[b], -rim), at(outline[a], -rim), at(outline[a], rim), at(outline[b], rim)});
        Face({at(outline[b], rim), at(outline[a], rim), at(side[a], half), at(side[b], half)});
    }
}

void MeshBuilder::Lump(Vector3 size, float roughness, int seed, bool isCoarse)
{
    constexpr float golden = std::numbers::phi_v<float>;
    std::vector<Vector3> points;
    for (const float a : {-1.0f, 1.0f}) {
        for (const float b : {-golden, golden})
            points.insert(points.end(), {{0, a, b}, {a, b, 0}, {b, 0, a}});
    }
    std::vector<std::array<std::size_t, 3>> faces;
    for (std::size_t a = 0; a < points.size(); a++) {
        for (std::size_t b = a + 1; b < points.size(); b++) {
            for (std::size_t c = b + 1; c < points.size(); c++) {
                const float longest = std::max(
                    {Distance(points[a], points[b]), Distance(points[b], points[c]), Distance(points[a], points[c])});
                // The points are the corners of an icosahedron with edges of length 2; the next
                // distance is about 3.24. So this finds exactly its 20 faces.
                if (longest < 2.1f)
                    faces.push_back({a, b, c});
            }
        }
    }

    // One middle for each edge, shared by both its faces. Two would get different random radii
    // below and tear the surface.
    std::map<std::pair<std::size_t, std::size_t>, std::size_t> middles;
    const auto middle = [&](std::size_t a, std::size_t b) {
        const auto [place, isNew] = middles.emplace(std::minmax(a, b), points.size());
        if (isNew)
            points.push_back((points[a] + points[b]) / 2);
        return place->second;
    };
    std::vector<std::array<std::size_t, 3>> finer;
    for (const auto& [a, b, c] : faces) {
        const std::size_t ab = middle(a, b);
        const std::size_t bc = middle(b, c);
        const std::size_t ca = middle(c, a);
        finer.insert(finer.end(), {{a, ab, ca}, {ab, b, bc}, {ca, bc, c}, {ab, bc, ca}});
    }

    // This generator treats seed 0 like 1; adding 1 keeps those two apart.
    std::minstd_rand random(static_cast<unsigned>(seed) + 1);
    // Roughness 1 gives radii from 0.5 down to just over 0.25. The middles come after the twelve
    // corners, so a coarse and a fine lump of one seed share these corners.
    for (Vector3& point : points) {
        const float radius = 0.5f - roughness * 0.25f * static_cast<float>(random() % 1000) / 1000;
        point = point.Normalized() * radius * size;
    }
    for (const auto& [a, b, c] : isCoarse ? faces : finer)
        AddFlatTriangle(points[a], points[b], points[c]);
}

// Joins elliptical rings and leaves the ends open. Without uvs the seam needs no doubled vertices,
// so the last side wraps around to the first.
void MeshBuilder::Tube(const std::vector<TubeRing>& rings, int sides)
{
    const auto point = [&](std::size_t ring, int side) {
        const float angle = static_cast<float>(side) / static_cast<float>(sides) * 2 * std::numbers::pi_v<float>;
        return rings[ring].center
            + Vector3(std::sin(angle) * rings[ring].size.x, 0, std::cos(angle) * rings[ring].size.y) / 2;
    };
    const auto first = static_cast<std::uint32_t>(shape.size());
    const int boneBefore = bone;
    for (std::size_t ring = 0; ring < rings.size(); ring++) {
        // The rings' bones count only if a bone was set before; otherwise a mesh without bones
        // would get weights for some of its vertices.
        bone = boneBefore < 0 ? -1 : rings[ring].bone;
        for (int side = 0; side < sides; side++) {
            const Vector3 round = point(ring, side + 1) - point(ring, side - 1);
            const Vector3 along =
                point(std::min(ring + 1, rings.size() - 1), side) - point(ring == 0 ? 0 : ring - 1, side);
            const Vector3 place = point(ring, side);
            // In a ring shrunk to a point, round is zero and Cross would give no direction.
            const Vector3 normal = round == Vector3::Zero() ? along : Cross(round, along);
            AddVertex({place, Dot(normal, place - rings[ring].center) < 0 ? -normal : normal, {}});
        }
    }
    bone = boneBefore;
    mesh->parts.resize(std::max(mesh->parts.size(), slot + 1));
    for (std::uint32_t ring = 0; ring + 1 < rings.size(); ring++) {
        for (int side = 0; side < sides; side++) {
            std::uint32_t a = first + ring * sides + side;
            std::uint32_t b = first + ring * sides + (side + 1) % sides;
            // The order below faces outwards for rings that go down, so it is swapped for those
            // that go up. AddTriangle's test would not do, as a tube may lie beside the origin.
            if (rings[ring].center.y < rings[ring + 1].center.y)
                std::swap(a, b);
            mesh->parts[slot].insert(mesh->parts[slot].end(), {a, a + sides, b, b, a + sides, b + sides});
        }
    }
}

void MeshBuilder::Quad(Vector2 size)
{
    const float x = size.x / 2;
    const float y = size.y / 2;
    const Vector3 normal{0, 0, -1};
    const std::uint32_t a = AddVertex({{-x, -y, 0}, normal, {0, 0}});
    AddVertex({{-x, y, 0}, normal, {0, 1}});
    AddVertex({{x, y, 0}, normal, {1, 1}});
    AddVertex({{x, -y, 0}, normal, {1, 0}});
    mesh->parts.resize(std::max(mesh->parts.size(), slot + 1));
    // The plane goes through the origin, so AddTriangle could not tell its front; this order looks
    // to -z, like the normal.
    mesh->parts[slot].insert(mesh->parts[slot].end(), {a, a + 1, a + 2, a, a + 2, a + 3});
}

// Adds the other mesh under the current pose, its part 0 to the current slot and the others to the
// slots after it. Its bone weights and blend shapes are not taken along.
void MeshBuilder::Add(const Mesh& other, const Color& tint)
{
    const auto first = static_cast<std::uint32_t>(shape.size());
    const Color ownColor = color;
    for (std::size_t i = 0; i < other.vertices.size(); i++) {
        // The tint only multiplies colors that the other mesh has, and leaves their alpha; without
        // them the painted color holds.
        if (other.colors.size() == other.vertices.size()) {
            const Color own = other.colors[i].Unpacked();
            color = {own.r * tint.r, own.g * tint.g, own.b * tint.b, own.a};
        }
        AddVertex({other.vertices[i], i < other.normals.size() ? other.normals[i] : Vector3(),
            i < other.uvs.size() ? other.uvs[i] : Vector2()});
    }
    color = ownColor;
    mesh->parts.resize(std::max(mesh->parts.size(), slot + other.parts.size()));
    for (std::size_t part = 0; part < other.parts.size(); part++) {
        for (const std::uint32_t index : other.parts[part])
            mesh->parts[slot + part].push_back(first + index);
    }
}

std::unique_ptr<Mesh> MeshBuilder::Finish()
{
    const auto isNowhere = [](Vector2 uv) { return uv == Vector2(); };
    // Uvs that are all (0, 0) say nothing; an empty array counts as having none.
    if (std::ranges::all_of(mesh->uvs, isNowhere))
        mesh->uvs.clear();
    mesh->vertices.shrink_to_fit();
    mesh->normals.shrink_to_fit();
    mesh->uvs.shrink_to_fit();
    mesh->colors.shrink_to_fit();
    mesh->boneWeights.shrink_to_fit();
    for (auto& part : mesh->parts)
        part.shrink_to_fit();
    mesh->Changed();
    return std::move(mesh);
}

} // namespace Engine
