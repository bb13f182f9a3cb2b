/*
 * Plans which tiles of a shadow map can keep the depths of earlier pictures and which are drawn
 * anew. The map repeats over a grid fixed to the world, and a window of tiles moves across it with
 * the camera. Plan first lets FollowCasters drop the tiles that still things have changed, then
 * FindTiles lists those to restore or redraw, and AddCasters hands out the batches. The order
 * counts: FindTiles needs the marks and the greatest height from the first step, and AddCasters
 * the outdated tiles from the second.
 */
#include "Engine/Render/Frame/KeptShadows.h"

#include "Engine/Objects/SceneObject.h"
#include "Engine/Render/Frame/FrameValues.h"
#include "Engine/Render/Renderer.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Engine {
namespace {

constexpr int Side = KeptShadows::TilesPerSide;

// Pictures after which a thing that has moved counts as still again.
constexpr int Rest = 30;

// Compared with half the diagonal of the box, and for moving things alone.
constexpr float SmallestCaster = 0.05f;

// Rounds down, where plain division would round towards zero. If Side were 8, tiles -8 to -1 would
// belong to map -1, and -9 to map -2.
int MapOf(int tile)
{
    return tile >= 0 ? tile / Side : (tile + 1) / Side - 1;
}

// Joins a tile to the last row if it follows directly, which relies on callers going through x
// upwards. A row ends where the map repeats: with a Side of 8, tiles 6, 7 and 8 give a row of two
// from 6 and one from 0.
void AddTile(std::vector<ShadowPlan::Row>& rows, int tileX, int tileY)
{
    const int x = tileX - MapOf(tileX) * Side;
    const int y = tileY - MapOf(tileY) * Side;
    if (!rows.empty() && rows.back().y == y && rows.back().x + rows.back().length == x)
        rows.back().length++;
    else
        rows.push_back({x, y, 1});
}

} // namespace

bool KeptShadows::TileRange::Touches(const TileRange& other) const
{
    return left <= other.right && right >= other.left && bottom <= other.top && top >= other.bottom;
}

// Tiles that are Side apart share a place. Within the window each has its own, but it may still
// hold an earlier tile until FindTiles has compared x and y.
KeptShadows::Tile& KeptShadows::At(int x, int y)
{
    return tiles[static_cast<std::size_t>((y - MapOf(y) * Side) * Side + x - MapOf(x) * Side)];
}

// Cut to the window, since a tile outside it shares its place with one inside. Nothing is lost by
// that: FindTiles gives the place to the tile in the window, and one that returns later starts
// anew.
template<class Change>
void KeptShadows::ChangeTiles(const TileRange& range, Change change)
{
    for (int y = std::max(range.bottom, window.bottom); y <= std::min(range.top, window.top); y++) {
        for (int x = std::max(range.left, window.left); x <= std::min(range.right, window.right); x++)
            change(At(x, y));
    }
}

void KeptShadows::Plan(const std::vector<Renderer*>& renderers, const DrawList::Viewer& viewer, const DrawList& seen,
    const FrameValues& values, int newMapSize, DrawPoses& poses, ShadowPlan& plan)
{
    // Another grid, mask or map size makes all kept depths useless. The casters are forgotten as
    // well, so that Follow measures them again in the new grid.
    const bool isSame =
        std::ranges::equal(toGrid.m, values.toShadowGrid.m) && layers == viewer.layers && mapSize == newMapSize;
    if (!isSame) {
        toGrid = values.toShadowGrid;
        layers = viewer.layers;
        mapSize = newMapSize;
        tiles.assign(Side * Side, {});
        casters.clear();
    }
    picture++;
    // Adding the whole maps leads from the shader's measure back to the fixed grid. With a Side of
    // 8, a middle of 0.5 and 3 maps, the window starts at 28 - 4 = 24.
    const auto firstTile = [](float middle, float maps) {
        return static_cast<int>(std::lround((middle + maps) * Side)) - Side / 2;
    };
    window.left = firstTile(values.shadowMiddle.x, values.mapsFarther.x);
    window.bottom = firstTile(values.shadowMiddle.y, values.mapsFarther.y);
    window.right = window.left + Side - 1;
    window.top = window.bottom + Side - 1;
    FollowCasters(renderers, viewer.layers);
    FindTiles(viewer, seen, plan);
    AddCasters(viewer, seen, values, poses, plan);
}

void KeptShadows::FollowCasters(const std::vector<Renderer*>& renderers, LayerMask mask)
{
    nearCasters.clear();
    highest = std::numeric_limits<float>::lowest();
    std::size_t met = 0;
    for (const Renderer* renderer : renderers) {
        if (!renderer->castsShadows || !mask.Has(renderer->Object().Layer()))
            continue;
        const Mesh* mesh = renderer->DrawnMesh();
        if (!mesh || mesh->vertices.empty())
            continue;
        // Counted before the test against the window, so that a caster far away is not taken for
        // one that is gone.
        met++;
        const auto [place, isNew] = casters.try_emplace(renderer);
        Caster& caster = place->second;
        Follow(*renderer, *mesh, caster, isNew);
        if (!caster.tiles.Touches(window))
            continue;
        nearCasters.emplace_back(renderer, &caster);
        highest = std::max(highest, caster.top);
    }
    if (met == casters.size())
        return;
    std::erase_if(casters, [&](const auto& entry) {
        const Caster& caster = entry.second;
        if (caster.lastMeeting == picture)
            return false;
        // The depths of a still thing are part of the kept tiles, so these have to be drawn
        // without it. A moving one has left nothing there.
        if (caster.isStill)
            ChangeTiles(caster.tiles, [](Tile& tile) { tile.isKept = false; });
        return true;
    });
}

// A new thing that does not bend is still at once; a change makes it moving, and Rest pictures
// without another make it still again. If it last moved in picture 100, it returns early up to 129
// and becomes still in 130, when its tiles are forgotten so that it is drawn into them. Bending
// meshes count as changed in every picture and never become still.
void KeptShadows::Follow(const Renderer& renderer, const Mesh& mesh, Caster& caster, bool isNew)
{
    caster.lastMeeting = picture;
    const bool bends = !mesh.bindPoses.empty();
    const bool hasChanged = isNew || bends || caster.poseVersion != renderer.Object().PoseVersion()
        || caster.mesh != mesh.Number() || caster.meshVersion != mesh.Version();
    if (!hasChanged && (caster.isStill || picture - caster.lastChange < Rest))
        return;

    const auto forget = [](Tile& tile) { tile.isKept = false; };
    // Has to come before the new range replaces the old one, or the thing would leave its shadow
    // where it stood.
    if (caster.isStill)
        ChangeTiles(caster.tiles, forget);
    if (hasChanged) {
        caster.poseVersion = renderer.Object().PoseVersion();
        caster.mesh = mesh.Number();
        caster.meshVersion = mesh.Version();
        caster.lastChange = picture;
        const Bounds inWorld = renderer.WorldBounds();
        const Bounds bounds = Transform(inWorld, toGrid);
        caster.top = inWorld.Maximum().y;
        // Readings reach a little past the edge.
        const float margin = 2.0f / static_cast<float>(mapSize);
        const auto tileAt = [](float place) { return static_cast<int>(std::floor(place * Side)); };
        caster.tiles = {tileAt(bounds.Minimum().x - margin), tileAt(bounds.Minimum().y - margin),
            tileAt(bounds.Maximum().x + margin), tileAt(bounds.Maximum().y + margin)};
    }
    caster.isStill = !bends && (isNew || !hasChanged);
    if (caster.isStill)
        ChangeTiles(caster.tiles, forget);
}

void KeptShadows::FindTiles(const DrawList::Viewer& viewer, const DrawList& seen, ShadowPlan& plan)
{
    plan.restored.clear();
    plan.outdated.clear();
    plan.saved.clear();
    outdated.clear();
    const float top = std::max(highest, seen.Lowest());
    // A tile is seen when some place below it is that may lie in a shadow.
    const Matrix4x4 toWorld = toGrid.Inverse();
    const Frustum shown(viewer.toClip * toWorld);
    // In the grid z runs away from the sun, so with the sun up heights fall along it. The limit
    // keeps the divisions by slope from reaching zero.
    const float slope = std::min(toWorld.m[9], -0.01f);
    // A little more than half a tile, so that neighbouring columns overlap.
    const float half = 0.55f / Side;
    const float depth = ((top - seen.Lowest()) / 2 + (std::abs(toWorld.m[1]) + std::abs(toWorld.m[5])) * half) / -slope;
    const float middleHeight = (top + seen.Lowest()) / 2 - toWorld.m[13];
    for (int y = window.bottom; y <= window.top; y++) {
        for (int x = window.left; x <= window.right; x++) {
            Tile& tile = At(x, y);
            if (tile.x != x || tile.y != y)
                tile = {x, y};
            if (tile.isKept && !tile.isCovered)
                continue;
            const float middleX = (static_cast<float>(x) + 0.5f) / Side;
            const float middleY = (static_cast<float>(y) + 0.5f) / Side;
            // Solves the height row of toWorld for z, which puts the middle of the column halfway
            // between the lowest receiver and the top.
            const float middleZ = (middleHeight - toWorld.m[1] * middleX - toWorld.m[5] * middleY) / slope;
            const Bounds column{{middleX, middleY, middleZ}, {half, half, depth}};
            // An unseen tile keeps its state, so its work waits until it comes into view.
            if (!shown.Touches(column) || seen.IsHidden(Transform(column, toWorld)))
                continue;
            AddTile(tile.isKept ? plan.restored : plan.outdated, x, y);
            if (!tile.isKept)
                outdated.push_back(&tile);
            tile = {x, y, true, tile.isKept};
        }
    }
}

// Saves the depths of still things before moving ones are drawn over them. A second caster on the
// same tile finds it saved already, and a tile that is not kept has nothing worth saving.
void KeptShadows::Cover(Tile& tile, ShadowPlan& plan)
{
    if (tile.isKept && !tile.isSaved)
        AddTile(plan.saved, tile.x, tile.y);
    tile.isSaved = tile.isKept;
    tile.isCovered = true;
}

void KeptShadows::AddCasters(
    const DrawList::Viewer& viewer, const DrawList& seen, const FrameValues& values, DrawPoses& poses, ShadowPlan& plan)
{
    TileRange areas[4];
    for (int i = 0; i < 4; i++) {
        const int mapX = MapOf(window.left) + i % 2;
        const int mapY = MapOf(window.bottom) + i / 2;
        TileRange& area = areas[i];
        // The window can lie across four maps. With a Side of 8, tiles 27 to 34 split into 27 to
        // 31 and 32 to 34, which the copies hold as 3 to 8 and 0 to 3, the end excluded.
        area = {std::max(window.left, mapX * Side), std::max(window.bottom, mapY * Side),
            std::min(window.right, mapX * Side + Side - 1), std::min(window.top, mapY * Side + Side - 1)};
        ShadowPlan::Copy& copy = plan.copies[static_cast<std::size_t>(i)];
        copy.start = {static_cast<float>(mapX) - values.mapsFarther.x, static_cast<float>(mapY) - values.mapsFarther.y};
        copy.left = area.left - mapX * Side;
        copy.bottom = area.bottom - mapY * Side;
        copy.right = area.right - mapX * Side + 1;
        copy.top = area.top - mapY * Side + 1;
        copy.still.clear();
        copy.moving.clear();
    }

    const Vector3 toSun{values.toSun.x, values.toSun.y, values.toSun.z};
    // Half a texel.
    const float deviation =
        0.5f / (static_cast<float>(mapSize) * Vector3(toGrid.m[0], toGrid.m[4], toGrid.m[8]).Length());
    for (const auto& [renderer, known] : nearCasters) {
        const Caster& caster = *known;
        const Mesh* mesh = nullptr;
        if (caster.isStill) {
            const auto isBelow = [&](const Tile* tile) {
                return caster.tiles.Touches({tile->x, tile->y, tile->x, tile->y});
            };
            // A still thing is needed just where tiles are drawn anew; the others contain it
            // already. Its mesh is chosen by the size of a texel and not by the viewer, since the
            // depths stay while the camera moves on.
            if (std::ranges::any_of(outdated, isBelow))
                mesh = &renderer->DrawnMesh()->SimplestWithin(deviation / ScaleOf(*renderer));
        } else {
            const Bounds bounds = renderer->WorldBounds();
            if (bounds.extents.Length() >= SmallestCaster && seen.ShowsShadowOf(bounds, viewer, toSun))
                mesh = ChooseMesh(*renderer, bounds, viewer);
            // Moving things that are left out cover nothing, so their tiles need no restoring
            // later.
            if (mesh)
                ChangeTiles(caster.tiles, [&](Tile& tile) { Cover(tile, plan); });
        }
        if (!mesh)
            continue;
        const DrawBatch batch{mesh, nullptr, DrawBatch::AllParts, static_cast<std::uint32_t>(poses.places.size()), 1,
            poses.AddBones(*renderer)};
        poses.places.push_back({DrawPose(renderer->Object().LocalToWorld()), renderer->tint});
        // A thing across the edge of a map goes into several copies, with the same pose and bones.
        for (std::size_t i = 0; i < 4; i++) {
            ShadowPlan::Copy& copy = plan.copies[i];
            if (caster.tiles.Touches(areas[i]))
                (caster.isStill ? copy.still : copy.moving).push_back(batch);
        }
    }
}

} // namespace Engine
