/*
 * Builds one level mesh from an outline, with an optional ragged edge and a sloping rim. OnWake
 * first brings the outline into one form, at least three points with a positive area, because the
 * later steps rely on that direction. The edge is roughened before the surface and the rim are
 * built, so both share the same points.
 */
#include "Game/Town/Grounds/Land/GroundPatch.h"

#include "Engine/Meshes/MeshBuilder.h"
#include "Engine/Meshes/Outline.h"
#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Grounds/Dice.h"
#include "Game/Town/Grounds/Pieces.h"

#include <array>

using Pieces::AtHeight;
namespace Outline = Engine::Outline;

namespace {

// Above this height a patch gets a collider, and its rim goes down to the land instead of staying
// level.
constexpr float SolidFrom = 0.05f;

std::vector<Vector2> Ragged(const std::vector<Vector2>& outline, float raggedness)
{
    constexpr float PointSpacing = 4;
    // Seeded by the first point, so a patch has the same edge each time it is built.
    Dice dice(RoundToInt(outline.front().x + outline.front().y));
    std::vector<Vector2> ragged;
    for (std::size_t i = 0; i < outline.size(); i++) {
        const Vector2 way = outline[(i + 1) % outline.size()] - outline[i];
        // A side of 12 metres gets 3 points, at 2, 6 and 10. None falls on a corner, which is what
        // rounds it; at least two a side keep even a small triangle a proper outline.
        const int count = std::max(RoundToInt(way.Length() / PointSpacing), 2);
        for (int point = 0; point < count; point++)
            ragged.push_back(outline[i] + way * ((static_cast<float>(point) + 0.5f) / static_cast<float>(count))
                + Pieces::RightOf(way.Normalized()) * dice.Between(-raggedness, raggedness));
    }
    return ragged;
}

} // namespace

void GroundPatch::OnWake()
{
    std::vector<Vector2> edge = outline;
    if (edge.size() == 2)
        edge = {outline[0], {outline[1].x, outline[0].y}, outline[1], {outline[0].x, outline[1].y}};
    if (edge.size() < 3)
        return;
    // The corners of a rectangle may be given in either order, so the direction is settled here.
    // The triangles are then added backwards to look up.
    if (Outline::Area(edge) < 0)
        std::ranges::reverse(edge);
    if (raggedness > 0)
        edge = Ragged(edge, raggedness);

    Engine::MeshBuilder builder;
    builder.Paint(color);
    for (const auto& [a, b, c] : Outline::Triangles(edge))
        builder.Face({AtHeight(edge[c], height), AtHeight(edge[b], height), AtHeight(edge[a], height)});
    // Shrinking by a negative width widens the outline. The rim joins points of equal index, so
    // the foot must keep the number and order of the edge.
    const std::vector<Vector2> foot = Outline::Shrunk(edge, -rimWidth);
    // A foot at -0.03 still lies above the plains of a Landscape, which are at -0.04.
    const float footHeight = height > SolidFrom ? -0.03f : height;
    for (std::size_t a = 0; a < edge.size() && rimWidth > 0; a++) {
        const std::size_t b = (a + 1) % edge.size();
        builder.Face(std::array{AtHeight(edge[a], height), AtHeight(edge[b], height), AtHeight(foot[b], footHeight),
                         AtHeight(foot[a], footHeight)},
            std::array{color, color, rimColor, rimColor});
    }
    MeshRenderer& renderer =
        Pieces::AddDrawn(Object(), "Surface", *builder.Finish(), material ? material.Get() : Pieces::Painted());
    renderer.castsShadows = false;
    // The collider shares the drawn mesh, so the slope of the rim is solid as well.
    if (height > SolidFrom)
        renderer.Object().AddComponent<Engine::MeshCollider>().SetSharedMesh(&renderer.OwnMesh());
}

void DescribeGroundPatch(Engine::Types& types)
{
    types.Add<GroundPatch>("GroundPatch")
        .Base<Component>()
        .Field("outline", &GroundPatch::outline)
        .Field("height", &GroundPatch::height)
        .Field("material", &GroundPatch::material)
        .Field("color", &GroundPatch::color)
        .Field("rimWidth", &GroundPatch::rimWidth)
        .Field("rimColor", &GroundPatch::rimColor)
        .Field("raggedness", &GroundPatch::raggedness);
}
