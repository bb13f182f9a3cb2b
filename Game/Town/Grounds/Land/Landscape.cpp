/*
 * Builds the visible land as a grid of coloured triangles, parted into tiles. Corner works out the
 * height of a grid point from its column and row and the fields alone, so neighbouring tiles meet
 * without gaps. SurfaceAt asks Corner again instead of reading a mesh, and so it agrees with what
 * is drawn as long as the fields stay as they were on waking. Noise varies heights, colours and
 * shades, each at its own scale.
 */
#include "Game/Town/Grounds/Land/Landscape.h"

#include "Engine/Meshes/MeshBuilder.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Grounds/Pieces.h"

#include <array>

namespace {

constexpr float PlainHeight = -0.04f;
// Cells along the side of a tile. A grid of 20 columns gives tiles of 8, 8 and 4.
constexpr int TileCells = 8;

// Gives 0 within an area and on its edge, and infinity where there are no areas.
float DistanceTo(const std::vector<Vector4>& areas, Vector3 place)
{
    float nearest = INFINITY;
    for (const auto& [west, south, east, north] : areas) {
        const Vector2 outside{place.x - std::clamp(place.x, west, east), place.z - std::clamp(place.z, south, north)};
        nearest = std::min(nearest, outside.Length());
    }
    return nearest;
}

} // namespace

float Landscape::Noise(Vector3 place, float metres) const
{
    // Each seed looks at another part of the same noise.
    const float shift = static_cast<float>(seed) * 7.31f;
    return InverseLerp(0.2f, 0.8f, Engine::PerlinNoise(place.x / metres + shift, place.z / metres + shift));
}

Vector3 Landscape::Corner(int column, int row) const
{
    Vector3 corner{
        area.x + static_cast<float>(column) * cellSize, PlainHeight, area.y + static_cast<float>(row) * cellSize};
    // Hollows go before plains, so they can be cut into them. A corner on the edge already lies at
    // full depth and the next one outside does not, which makes the bank one cell wide.
    if (DistanceTo(hollows, corner) == 0)
        corner.y = -hollowDepth;
    else if (const float away = DistanceTo(plains, corner); away > 0 && !plains.empty()) {
        // The two weights add up to 1: broad hills with smaller bumps on them. Where the rise is
        // 20 and the roughness 0.5, an unevenness of 0 gives 10 metres, 0.5 gives 20 and 1 gives
        // 30.
        const float unevenness = 0.72f * Noise(corner, cellSize * 7.3f) + 0.28f * Noise(corner, cellSize * 1.7f);
        corner.y += rise.Evaluate(away) * (1 + roughness * (2 * unevenness - 1));
    }
    return corner;
}

Vector3 Landscape::SurfaceAt(Vector3 point) const
{
    Vector3 local = Object().ToLocal(point);
    const Vector2 cells = Vector2{local.x - area.x, local.z - area.y} / cellSize;
    const int column = static_cast<int>(std::floor(cells.x));
    const int row = static_cast<int>(std::floor(cells.y));
    const auto [less, more] = std::minmax({Repeat(cells.x, 1), Repeat(cells.y, 1)});
    // The cell is split from its south-west to its north-east corner, as in BuildTile. The larger
    // fraction tells which of the two triangles holds the point; on the diagonal the third corner
    // has no weight, so either will do.
    const Vector3 aside = Repeat(cells.x, 1) == more ? Corner(column + 1, row) : Corner(column, row + 1);
    // At 0.75 east and 0.25 north the weights are 0.25, 0.5 and 0.25. They always add up to 1.
    local.y = Corner(column, row).y * (1 - more) + aside.y * (more - less) + Corner(column + 1, row + 1).y * less;
    return Object().ToWorld(local);
}

Color Landscape::ColorAt(Vector3 corner, float steepness) const
{
    const Color ground = Lerp(plainColor, hillColor, corner.y / 18);
    // Bare is what is steep, from about 38 to 53 degrees, or what lies low: with hollows 2 deep
    // this goes from 0 at -0.04 to 1 at -1.
    const float bareness =
        std::max(InverseLerp(0.62f, 0.8f, steepness), InverseLerp(PlainHeight, -hollowDepth / 2, corner.y));
    return Lerp(Lerp(ground, patchColor, Noise(corner, cellSize * 2.3f) * 0.8f), cliffColor, bareness);
}

void Landscape::BuildTile(int firstColumn, int firstRow, int columns, int rows)
{
    Engine::MeshBuilder builder;
    const auto add = [&](const std::array<Vector3, 3>& corners) {
        // The level part of the unit normal is the sine of the slope: 0 for flat ground, 1 for an
        // upright face.
        const float steepness = Cross(corners[1] - corners[0], corners[2] - corners[0]).Normalized().Flat().Length();
        // Each face of a slope has a shade of its own, which shows the facets also where no sun falls.
        const float shade = 1 + steepness * 0.22f * (Noise(corners[0] + corners[1] + corners[2], 3.1f) - 0.5f);
        std::array<Color, 3> colors;
        for (std::size_t i = 0; i < colors.size(); i++)
            colors[i] = Pieces::Shaded(ColorAt(corners[i], steepness), shade);
        builder.Face(corners, colors);
    };
    for (int row = firstRow; row < firstRow + rows; row++) {
        for (int column = firstColumn; column < firstColumn + columns; column++) {
            const Vector3 first = Corner(column, row);
            const Vector3 opposite = Corner(column + 1, row + 1);
            // Both triangles run clockwise as seen from above, so that they look up. Another split
            // would have to be made in SurfaceAt too.
            add({first, Corner(column, row + 1), opposite});
            add({first, opposite, Corner(column + 1, row)});
        }
    }
    const std::string name = "Tile " + std::to_string(Object().ChildCount() + 1);
    Pieces::AddDrawn(Object(), name, *builder.Finish(), Resources::Load<Material>("Materials/Town/Land")).castsShadows =
        false;
}

void Landscape::OnWake()
{
    // This also keeps a size of 0 out of the divisions below.
    if (cellSize < 1)
        return;
    const int columns = RoundToInt((area.z - area.x) / cellSize);
    const int rows = RoundToInt((area.w - area.y) / cellSize);
    for (int row = 0; row < rows; row += TileCells) {
        for (int column = 0; column < columns; column += TileCells)
            BuildTile(column, row, std::min(TileCells, columns - column), std::min(TileCells, rows - row));
    }
}

void DescribeLandscape(Engine::Types& types)
{
    types.Add<Landscape>("Landscape")
        .Base<Component>()
        .Field("area", &Landscape::area)
        .Field("cellSize", &Landscape::cellSize)
        .Field("plains", &Landscape::plains)
        .Field("hollows", &Landscape::hollows)
        .Field("hollowDepth", &Landscape::hollowDepth)
        .Field("rise", &Landscape::rise)
        .Field("roughness", &Landscape::roughness)
        .Field("seed", &Landscape::seed)
        .Field("plainColor", &Landscape::plainColor)
        .Field("patchColor", &Landscape::patchColor)
        .Field("hillColor", &Landscape::hillColor)
        .Field("cliffColor", &Landscape::cliffColor);
}
