/*
 * Turns the triangles of still shapes into a navigation mesh, tile by tile, and keeps it current
 * while boxes are cut out of it and given back. The constructor lays out the grid and either
 * restores saved tiles or builds them in rows and saves them. Each tile's layers stay in the tile
 * cache, from which the library makes the polygons again wherever a box changes. Cut and GiveBack
 * only ask for changes, and Update carries them out over later calls, so it must be called
 * regularly. Both draw on one count of changes, which starts afresh once the cache has caught up.
 */
#include "Engine/Navigation/NavigationTiles.h"

#include "Engine/Base/Background.h"
#include "Engine/Base/BuiltFiles.h"

#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourTileCache.h>
#include <recastnavigation/DetourTileCacheBuilder.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <cmath>
#include <cstring>

namespace Engine {
namespace {

// Along each side, without the border. The layer headers hold widths in a single byte, so this
// must stay below 256.
constexpr int TileCells = 64;
constexpr int Overlap = 3; // Cells that a tile looks beyond its edge, besides an agent's radius.
constexpr float CellHeight = 0.2f;
constexpr int LayersPerTile = 4;
constexpr int MostObstacles = 1024;
constexpr int TilesPerFrame = 8; // That are renewed.
constexpr int MostChanges = 8;   // At once: the library forgets tiles beyond 64, and each change may touch 8.

// Keeps the layers uncompressed: the bytes are copied as they are, so a buffer of the same size is
// always enough.
struct Store final : dtTileCacheCompressor {
    int maxCompressedSize(const int size) override { return size; }
    dtStatus compress(const unsigned char* from, const int size, unsigned char* to, const int, int* written) override
    {
        std::memcpy(to, from, static_cast<std::size_t>(*written = size));
        return DT_SUCCESS;
    }
    dtStatus decompress(
        const unsigned char* from, const int size, unsigned char* to, const int room, int* written) override
    {
        std::memcpy(to, from, static_cast<std::size_t>(*written = std::min(size, room)));
        return DT_SUCCESS;
    }
};

// The default filter of a Detour query passes only polygons that have a flag set. With flags of 0,
// no way would be found across them.
struct Walkable final : dtTileCacheMeshProcess {
    void process(dtNavMeshCreateParams* parameters, unsigned char*, unsigned short* flags) override
    {
        std::fill_n(flags, parameters->polyCount, static_cast<unsigned short>(1));
    }
};

// A size other than zero decides alone, halved into extents. Otherwise center is ignored and the
// box grows around every corner, beginning with the first one, so that the origin is not drawn in
// by mistake.
Bounds BoundsOf(const std::vector<StillShape>& shapes, Vector3 center, Vector3 size)
{
    if (size != Vector3())
        return {center, size * 0.5f};
    Bounds bounds;
    bool isEmpty = true;
    for (const StillShape& shape : shapes) {
        for (const Vector3 corner : shape.triangles)
            bounds = std::exchange(isEmpty, false) ? Bounds{corner, {}} : bounds.Including(corner);
    }
    return bounds;
}

// Those that reach between two places along z.
std::vector<const StillShape*> ShapesBetween(const std::vector<const StillShape*>& shapes, float from, float to)
{
    std::vector<const StillShape*> between;
    // The two corners may be different ones, so a shape with corners at z = 0 and z = 100 counts
    // for a row from 40 to 56, though none of its corners lies inside.
    std::ranges::copy_if(shapes, std::back_inserter(between), [&](const StillShape* shape) {
        return std::ranges::any_of(shape->triangles, [&](Vector3 corner) { return corner.z >= from; })
            && std::ranges::any_of(shape->triangles, [&](Vector3 corner) { return corner.z <= to; });
    });
    return between;
}

template<class Value>
std::string_view BytesOf(const Value& value)
{
    return {reinterpret_cast<const char*>(&value), sizeof(value)};
}

// Without this overload a vector would be seen as its own pointers, which change from run to run,
// and not as its elements. The view owns nothing and must not outlive the values.
template<class Value>
std::string_view BytesOf(const std::vector<Value>& values)
{
    return {reinterpret_cast<const char*>(values.data()), values.size() * sizeof(Value)};
}

// The length goes first, so that TakePart knows where the part ends. An empty part is a length of
// 0 and nothing more.
void AppendPart(std::string& text, const unsigned char* data, int size)
{
    text += BytesOf(size);
    text.append(reinterpret_cast<const char*>(data), static_cast<std::size_t>(size));
}

// A copy for the library, which frees it.
std::pair<unsigned char*, int> TakePart(std::string_view& text)
{
    int size = 0;
    std::memcpy(&size, text.data(), sizeof(size));
    // Must come from dtAlloc, because the library releases it with dtFree.
    auto* data = static_cast<unsigned char*>(dtAlloc(static_cast<std::size_t>(size), DT_ALLOC_PERM));
    std::memcpy(data, text.data() + sizeof(size), static_cast<std::size_t>(size));
    text.remove_prefix(sizeof(size) + static_cast<std::size_t>(size));
    return {data, size};
}

// Gives the exponent, not the power, and an exact power counts as enough: 64 gives 6, 65 gives 7,
// and 1 gives 0.
int PowerOfTwoAbove(int value)
{
    int bits = 0;
    while ((1 << bits) < value)
        bits++;
    return bits;
}

} // namespace

// The cache keeps bare pointers to these, so they must stay at the same address for as long as it
// is in use.
struct NavigationTiles::Library {
    dtTileCacheAlloc memory;
    Store store;
    Walkable walkable;
};

NavigationTiles::NavigationTiles(
    const NavigationSettings& settings, const std::vector<StillShape>& shapes, Vector3 center)
    : settings(settings)
    , bounds(BoundsOf(shapes, center, settings.size))
    , library(std::make_unique<Library>())
    , cache(dtAllocTileCache(), dtFreeTileCache)
    , mesh(dtAllocNavMesh(), dtFreeNavMesh)
{
    const float tileSize = TileCells * settings.cellSize;
    // Rounded up, so that the last tile may reach beyond the bounds. With cells of 0.25 m a tile
    // is 16 m wide, and 100 m need 7 columns. Flat or empty bounds still get one.
    const int columns = std::max(1, static_cast<int>(std::ceil(bounds.extents.x * 2 / tileSize)));
    const int rows = std::max(1, static_cast<int>(std::ceil(bounds.extents.z * 2 / tileSize)));
    // A place in the mesh has 22 bits for its tile and its polygon.
    const int tileBits = std::min(PowerOfTwoAbove(columns * rows * LayersPerTile), 14);
    const Vector3 origin = bounds.Minimum();

    dtTileCacheParams cacheSettings{};
    dtVset(cacheSettings.orig, origin.x, origin.y, origin.z);
    cacheSettings.cs = settings.cellSize;
    cacheSettings.ch = CellHeight;
    cacheSettings.width = cacheSettings.height = TileCells;
    cacheSettings.walkableHeight = settings.agentHeight;
    cacheSettings.walkableRadius = settings.agentRadius;
    cacheSettings.walkableClimb = settings.stepHeight;
    cacheSettings.maxSimplificationError = 1.3f;
    cacheSettings.maxTiles = columns * rows * LayersPerTile;
    cacheSettings.maxObstacles = MostObstacles;
    cache->init(&cacheSettings, &library->memory, &library->store, &library->walkable);

    dtNavMeshParams meshSettings{};
    dtVcopy(meshSettings.orig, cacheSettings.orig);
    meshSettings.tileWidth = meshSettings.tileHeight = tileSize;
    meshSettings.maxTiles = 1 << tileBits;
    // What the tiles leave of the 22 bits. A grid of 7 by 7 asks for 196 tiles, thus 8 bits or 256
    // places, and 14 bits remain for 16384 polygons in each.
    meshSettings.maxPolys = 1 << (22 - tileBits);
    mesh->init(&meshSettings);

    // In an order that does not depend on the history of the physics.
    std::vector<std::pair<std::uint64_t, const StillShape*>> sorted;
    for (const StillShape& shape : shapes)
        sorted.emplace_back(BuiltFiles::Checksum(BytesOf(shape.triangles)), &shape);
    std::ranges::stable_sort(sorted, {}, &decltype(sorted)::value_type::first);
    Shapes inOrder;
    // The saved tiles are found by settings, bounds and the checksums of the triangles in sorted
    // order. The same scene thus gives the same key, even if its shapes arrive in another order.
    std::string origins(BytesOf(settings));
    origins += BytesOf(bounds);
    for (const auto& [checksum, shape] : sorted) {
        origins += BytesOf(checksum);
        inOrder.push_back(shape);
    }
    const std::uint64_t checksum = BuiltFiles::Checksum(origins);
    if (const auto saved = BuiltFiles::Read("Ground", checksum)) {
        Restore(*saved);
        return;
    }
    Build(inOrder, columns, rows);
    BuiltFiles::Write("Ground", checksum, Save());
}

void NavigationTiles::Build(const Shapes& shapes, int columns, int rows)
{
    // Each row by itself; they join in order, so that every run gives the same mesh.
    const float tileSize = TileCells * settings.cellSize;
    // Has its full size before the tasks start. Each writes only to the places of its own row, so
    // they need no lock.
    std::vector<std::vector<Layer>> layers(static_cast<std::size_t>(columns * rows));
    for (int z = 0; z < rows; z++) {
        Background::Run([this, &shapes, &layers, columns, z, tileSize] {
            // Must cover the border that BuildTile adds. With a radius of 0.4 m and cells of 0.25
            // m that is 5 cells or 1.25 m, and the margin is 1.4 m.
            const float margin = settings.agentRadius + (Overlap + 1) * settings.cellSize;
            const float from = bounds.Minimum().z + static_cast<float>(z) * tileSize;
            const Shapes inRow = ShapesBetween(shapes, from - margin, from + tileSize + margin);
            for (int x = 0; x < columns; x++)
                layers[static_cast<std::size_t>(z * columns + x)] = BuildTile(inRow, x, z);
        });
    }
    // The tasks hold references to shapes and layers, so they must be done before the results are
    // read or this method returns.
    Background::Wait();
    for (const std::vector<Layer>& tile : layers) {
        for (const Layer& layer : tile) {
            dtCompressedTileRef place = 0;
            // Once added, the data belongs to the cache. If it is refused, it still belongs to us
            // and is freed here.
            if (dtStatusFailed(cache->addTile(layer.data, layer.size, DT_COMPRESSEDTILE_FREE_DATA, &place)))
                dtFree(layer.data);
            else
                cache->buildNavMeshTile(place, mesh.get());
        }
    }
}

std::string NavigationTiles::Save() const
{
    std::string saved;
    for (int i = 0; i < cache->getTileCount(); i++) {
        const dtCompressedTile& layer = *cache->getTile(i);
        // The count includes places that no tile has taken.
        if (!layer.header)
            continue;
        const dtMeshTile* made = mesh->getTileAt(layer.header->tx, layer.header->ty, layer.header->tlayer);
        AppendPart(saved, layer.data, layer.dataSize);
        // A layer may have no polygons. The empty part is written all the same, because Restore
        // reads in pairs and would otherwise take the next layer for a mesh.
        AppendPart(saved, made ? made->data : nullptr, made ? made->dataSize : 0);
    }
    return saved;
}

// Reads the pairs that Save wrote, in the same order. The layers go back into the cache as well,
// since later cuts are made from them, but neither rasterizing nor making polygons is repeated.
void NavigationTiles::Restore(std::string_view saved)
{
    while (!saved.empty()) {
        const auto [layer, layerSize] = TakePart(saved);
        const auto [made, madeSize] = TakePart(saved);
        cache->addTile(layer, layerSize, DT_COMPRESSEDTILE_FREE_DATA, nullptr);
        if (madeSize > 0)
            mesh->addTile(made, madeSize, DT_TILE_FREE_DATA, 0, nullptr);
        else
            dtFree(made);
    }
}

// Stands here because Library is complete only in this file, and deleting it needs the whole type.
NavigationTiles::~NavigationTiles() = default;

std::vector<NavigationTiles::Layer> NavigationTiles::BuildTile(const Shapes& shapes, int x, int z) const
{
    const float cell = settings.cellSize;
    // Recast treats the rim of the field as the end of the ground and erodes it by the radius. The
    // border takes that loss, or gaps would open between neighbouring tiles. It is cut off again
    // when the layers are made.
    const int border = static_cast<int>(std::ceil(settings.agentRadius / cell)) + Overlap;
    const int cells = TileCells + 2 * border;
    const float tileSize = TileCells * cell;
    const float minimum[] = {bounds.Minimum().x + static_cast<float>(x) * tileSize - static_cast<float>(border) * cell,
        bounds.Minimum().y - CellHeight,
        bounds.Minimum().z + static_cast<float>(z) * tileSize - static_cast<float>(border) * cell};
    const float maximum[] = {minimum[0] + static_cast<float>(cells) * cell,
        bounds.Maximum().y + settings.agentHeight + CellHeight, minimum[2] + static_cast<float>(cells) * cell};
    // Height is rounded up and climb down, both to the cautious side: 1.75 m become 9 cells, a
    // step of 0.5 m becomes 2.
    const int height = static_cast<int>(std::ceil(settings.agentHeight / CellHeight));
    const int climb = static_cast<int>(settings.stepHeight / CellHeight);
    const float steepest = std::cos(settings.slopeLimit * DegreesToRadians);

    rcContext context(false);
    const std::unique_ptr<rcHeightfield, void (*)(rcHeightfield*)> field(rcAllocHeightfield(), rcFreeHeightField);
    const std::unique_ptr<rcCompactHeightfield, void (*)(rcCompactHeightfield*)> ground(
        rcAllocCompactHeightfield(), rcFreeCompactHeightfield);
    const std::unique_ptr<rcHeightfieldLayerSet, void (*)(rcHeightfieldLayerSet*)> set(
        rcAllocHeightfieldLayerSet(), rcFreeHeightfieldLayerSet);
    rcCreateHeightfield(&context, *field, cells, cells, minimum, maximum, cell, CellHeight);
    for (const StillShape* shape : shapes) {
        for (std::size_t i = 0; i + 2 < shape->triangles.size(); i += 3) {
            const Vector3* corner = &shape->triangles[i];
            const auto [left, right] = std::minmax({corner[0].x, corner[1].x, corner[2].x});
            const auto [near, far] = std::minmax({corner[0].z, corner[1].z, corner[2].z});
            // The shapes were chosen for the whole row and as a whole, so many of their triangles
            // can lie outside this tile.
            if (right < minimum[0] || left > maximum[0] || far < minimum[2] || near > maximum[2])
                continue;
            const Vector3 normal = Cross(corner[1] - corner[0], corner[2] - corner[0]);
            // Compares without dividing by the length, so a triangle without area, whose normal is
            // zero, is simply not walkable. Neither is one that faces down, for slope limits below
            // 90 degrees.
            const unsigned char area = normal.y > steepest * normal.Length() ? RC_WALKABLE_AREA : RC_NULL_AREA;
            // Steep triangles go in too, for they still take up room and bar the way.
            rcRasterizeTriangle(&context, &corner[0].x, &corner[1].x, &corner[2].x, area, *field, climb);
        }
    }
    // Comes before the other two filters: it makes low kerbs walkable again, and run later it
    // could undo what they have ruled out at ledges and under low ceilings.
    rcFilterLowHangingWalkableObstacles(&context, climb, *field);
    rcFilterLedgeSpans(&context, height, climb, *field);
    rcFilterWalkableLowHeightSpans(&context, height, *field);
    rcBuildCompactHeightfield(&context, height, climb, *field, *ground);
    for (const StillShape* shape : shapes) {
        // Triangles are only surfaces, so ground inside a solid would pass for walkable. The
        // marked part ends below the top, which stays walkable: a block from 0 to 1 m is closed
        // from -0.2 to 0.7 m. Very flat shapes are left out.
        if (!shape->footprint.empty() && shape->top - shape->bottom > 2 * CellHeight)
            rcMarkConvexPolyArea(&context, &shape->footprint[0].x, static_cast<int>(shape->footprint.size()),
                shape->bottom - CellHeight, shape->top - 1.5f * CellHeight, RC_NULL_AREA, *ground);
    }
    // Keeps agents' centers a radius away from edges, so that they can be treated as points. It
    // follows the marking, so that solids get this distance as well.
    rcErodeWalkableArea(&context, static_cast<int>(std::ceil(settings.agentRadius / cell)), *ground);
    rcBuildHeightfieldLayers(&context, *ground, border, height, *set);

    std::vector<Layer> layers;
    // The grid was sized for this many layers per tile; further ones are dropped.
    for (int i = 0; i < std::min(set->nlayers, LayersPerTile); i++) {
        const rcHeightfieldLayer& from = set->layers[i];
        dtTileCacheLayerHeader header{};
        header.magic = DT_TILECACHE_MAGIC;
        header.version = DT_TILECACHE_VERSION;
        header.tx = x;
        // The library's y across the grid is our z.
        header.ty = z;
        header.tlayer = i;
        dtVcopy(header.bmin, from.bmin);
        dtVcopy(header.bmax, from.bmax);
        header.width = static_cast<unsigned char>(from.width);
        header.height = static_cast<unsigned char>(from.height);
        header.minx = static_cast<unsigned char>(from.minx);
        header.maxx = static_cast<unsigned char>(from.maxx);
        header.miny = static_cast<unsigned char>(from.miny);
        header.maxy = static_cast<unsigned char>(from.maxy);
        header.hmin = static_cast<unsigned short>(from.hmin);
        header.hmax = static_cast<unsigned short>(from.hmax);
        Layer layer;
        if (dtStatusSucceed(dtBuildTileCacheLayer(
                &library->store, &header, from.heights, from.areas, from.cons, &layer.data, &layer.size)))
            layers.push_back(layer);
    }
    return layers;
}

// Asks for a turned box to be cut out, which shows in the mesh only after Update. The result is
// what GiveBack needs later; 0 means that nothing was cut, because too many changes are under way
// or the library refused.
std::uint32_t NavigationTiles::Cut(Vector3 center, Vector3 size, float degrees)
{
    if (changes == MostChanges)
        return 0;
    // The ground is already eroded around still shapes but not around this box, so the radius is
    // added at its sides.
    const Vector3 half = size * 0.5f + Vector3(settings.agentRadius, 0, settings.agentRadius);
    dtObstacleRef cut = 0;
    if (dtStatusSucceed(cache->addBoxObstacle(&center.x, &half.x, degrees * DegreesToRadians, &cut)))
        changes++;
    return cut;
}

// Only queued, so this works even when no further changes are allowed at the moment.
void NavigationTiles::GiveBack(std::uint32_t cut)
{
    givenBack.push_back(cut);
}

void NavigationTiles::Update()
{
    bool isUpToDate = false;
    // Each call renews one tile at most, which spreads the work over several frames.
    for (int i = 0; i < TilesPerFrame && !isUpToDate; i++)
        cache->update(0, mesh.get(), &isUpToDate);
    // Not before everything is done, since unfinished changes still fill the library's lists.
    if (isUpToDate)
        changes = 0;
    // Removals use what the cuts have left. After 3 cuts still under way, 5 boxes can go, and the
    // rest wait for a later call.
    for (; changes < MostChanges && !givenBack.empty(); changes++) {
        cache->removeObstacle(givenBack.back());
        givenBack.pop_back();
    }
}

} // namespace Engine
