/*
 * Derives normals, tangents and bounds from a mesh's arrays and chooses among its simpler
 * versions. The version number holds this together: Changed raises it, and the bounds and the
 * simpler mesh count only while the version noted with them is the current one. The methods here
 * that write to the arrays call Changed themselves. Tangents are built on the normals, so those
 * come first.
 */
#include "Engine/Meshes/Mesh.h"

#include <algorithm>

namespace Engine {
namespace {

std::uint8_t ToByte(float value)
{
    // Clamped first, as a float outside a byte's range must not be cast; adding 0.5 rounds to the
    // nearest, so 0.5 becomes 128.
    return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
}

} // namespace

VertexColor::VertexColor(const Color& color)
    : r(ToByte(color.r))
    , g(ToByte(color.g))
    , b(ToByte(color.b))
    , a(ToByte(color.a))
{
}

Color VertexColor::Unpacked() const
{
    constexpr float Step = 1 / 255.0f;
    return {Step * r, Step * g, Step * b, Step * a};
}

void Mesh::SetSimpler(std::unique_ptr<Mesh> mesh, float deviation)
{
    simpler = std::move(mesh);
    simplerDeviation = deviation;
    simplerVersion = version;
}

const Mesh& Mesh::SimplestWithin(float deviation) const
{
    // The same limit goes down the chain: with deviations 0.1 and 0.5, a limit of 0.3 stops at the
    // first simpler mesh.
    const bool fits = simpler && simplerVersion == version && simplerDeviation <= deviation;
    return fits ? simpler->SimplestWithin(deviation) : *this;
}

std::size_t Mesh::TriangleCount() const
{
    std::size_t corners = 0;
    for (const auto& part : parts)
        corners += part.size();
    return corners / 3;
}

void Mesh::RecalculateNormals()
{
    normals.assign(vertices.size(), {});
    for (const auto& part : parts) {
        for (std::size_t i = 0; i + 2 < part.size(); i += 3) {
            const Vector3 a = vertices[part[i]];
            // Keeps its length, twice the triangle's area, so that large triangles weigh more in
            // the sum.
            const Vector3 normal = Cross(vertices[part[i + 1]] - a, vertices[part[i + 2]] - a);
            for (std::size_t corner = i; corner < i + 3; corner++)
                normals[part[corner]] += normal;
        }
    }
    // The lower limit avoids a division by zero for vertices that no triangle uses.
    for (Vector3& normal : normals)
        normal = normal / std::max(normal.Length(), 1e-20f);
    Changed();
}

void Mesh::RecalculateTangents()
{
    if (normals.size() != vertices.size() || uvs.size() != vertices.size())
        return;
    std::vector<Vector3> along(vertices.size());
    std::vector<Vector3> across(vertices.size());
    for (const auto& part : parts) {
        for (std::size_t i = 0; i + 2 < part.size(); i += 3) {
            const std::uint32_t a = part[i];
            const Vector3 edge1 = vertices[part[i + 1]] - vertices[a];
            const Vector3 edge2 = vertices[part[i + 2]] - vertices[a];
            const Vector2 uv1 = uvs[part[i + 1]] - uvs[a];
            const Vector2 uv2 = uvs[part[i + 2]] - uvs[a];
            // Solves edge = along * uv.x + across * uv.y for both edges. With uv1 (1, 0) and uv2
            // (0, 1) the area is 1, along is edge1 and across is edge2.
            const float area = uv1.x * uv2.y - uv2.x * uv1.y;
            if (area == 0)
                continue;
            for (std::size_t corner = i; corner < i + 3; corner++) {
                along[part[corner]] += (edge1 * uv2.y - edge2 * uv1.y) / area;
                across[part[corner]] += (edge2 * uv1.x - edge1 * uv2.x) / area;
            }
        }
    }
    tangents.resize(vertices.size());
    for (std::size_t i = 0; i < vertices.size(); i++) {
        const Vector3 tangent = (along[i] - normals[i] * Dot(normals[i], along[i])).Normalized();
        // Mirrored uvs give -1, so that across can be rebuilt from normal, tangent and this sign.
        const float side = Dot(Cross(normals[i], tangent), across[i]) < 0 ? -1.0f : 1.0f;
        tangents[i] = {tangent.x, tangent.y, tangent.z, side};
    }
    Changed();
}

const Bounds& Mesh::LocalBounds() const
{
    if (boundsVersion != version) {
        boundsVersion = version;
        bounds = vertices.empty() ? Bounds() : Bounds{vertices[0], {}};
        for (const Vector3 vertex : vertices)
            bounds = bounds.Including(vertex);
    }
    return bounds;
}

void Mesh::CopyFrom(const Mesh& other)
{
    vertices = other.vertices;
    normals = other.normals;
    tangents = other.tangents;
    uvs = other.uvs;
    colors = other.colors;
    boneWeights = other.boneWeights;
    bindPoses = other.bindPoses;
    blendShapes = other.blendShapes;
    parts = other.parts;
    // Makes the old bounds and simpler mesh stale; the other's simpler mesh is not taken over.
    Changed();
}

} // namespace Engine
